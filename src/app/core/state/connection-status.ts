/** The numbers are what the trading server sends. */
export enum ConnectionStatus {
  Disconnected = 0,
  Connecting = 1,
  Connected = 2,
  Handshake = 3,
  Authenticated = 4,
  TemporaryDisconnected = 5,
  Ready = 6,
}

export enum ConnectivityIssue {
  /** The network is there and the trading connection is up. */
  NONE = 'NONE',
  NETWORK = 'NETWORK',
  SERVER = 'SERVER',
}
