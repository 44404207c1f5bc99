/*
 * Covers a client's connection: the initial data, an API token, dropping a user's connections and
 * the protocol version. The initial data comes as one reply with nested records, while the version
 * stream emits a bare number, or null when the payload lacks it.
 */
import { child, list, text, uint } from '@core/codec/fields';
import { record } from '@core/codec/record';
import { NTF_PROTOCOL_VERSION } from '@core/network/message-ids';
import { command, commandService, firstUint, notification } from '../command-service';
import { Namespace } from '../users/namespace';
import { User, UserLayout } from '../users/user';
import { ServerConfig } from './core-service';

/**
 * The user's name is required; without a connection name, no key for it is sent.
 */
export class DropUserConnectionsRequest extends record({ userName: text(1), connectionName: text(2) }) {}

/** Holds the server's configuration with a password in it: not for the log. */
export class InitData extends record({
  user: child(1, () => User),
  namespace: child(2, () => Namespace),
  serverConfig: child(3, () => ServerConfig),
  userLayouts: list(4, () => UserLayout),
}) {}

export class ApiToken extends record({ token: text(1), expirationSeconds: uint(2) }) {}

// prettier-ignore
export class WebsocketService extends commandService({
  dropUserConnections: command(58, DropUserConnectionsRequest, ['userName!', 'connectionName']),
  getInitData: command(60, InitData),
  getApiToken: command(61, ApiToken),
  onProtocolVersion: notification(NTF_PROTOCOL_VERSION, firstUint),
}) {}
