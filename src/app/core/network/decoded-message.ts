import type { Backing } from '../codec/backing';

export enum MessageType {
  Status = 0,
  Response = 1,
  Notification = 2,
  Subscription = 3,
  OnLogin = 4,
}

/** One message of the trading server. A number that it didn't carry is -1. */
export interface DecodedMessage {
  status: number;
  errorCode: number;
  requestId: number;
  /** The command that is answered, or the notification's id. */
  commandId: number;
  responsePayload: Backing;
  /** Absent when the message is of no known kind. */
  messageType?: MessageType;
}
