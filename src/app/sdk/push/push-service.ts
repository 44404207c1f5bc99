/*
 * Registers devices for push messages, sends messages and manages topic subscriptions through
 * numbered commands. PushToken carries the device and its settings, PushMessage what is sent, and
 * PushTopicSubscription who follows a topic. Messages go out by login, by device or by topic,
 * depending on the command. Incoming pushes are announced by onPushmessage, which declares no
 * record for its content.
 */
import { bool, code, id, list, text, texts, uint } from '@core/codec/fields';
import { record } from '@core/codec/record';
import { command, commandService, notification } from '../command-service';

/**
 * Serves two commands: setLoginAndToken names the token among its fields, while changePushSettings
 * leaves it out and goes by fBDeviceUID with the language and the enabled flag.
 */
export class PushToken extends record({
  login: text(1),
  token: text(2),
  updateDateTime: uint(3),
  language: text(4),
  enabled: bool(5),
  fBDeviceUID: text(6),
  oSVersion: text(7),
  reason: text(8),
  id: id(9),
  isLoggedInLast: bool(10),
}) {}

/**
 * Its three commands use different parts: the two that send to logins name a type, the one for a
 * topic does not. All three name text, and none names formattedTextKey or its parameters.
 */
export class PushMessage extends record({
  type: code(1),
  text: text(2),
  logins: texts(3),
  dateTime: uint(4),
  pushMessageData: text(5),
  loginsInString: text(6),
  topic: text(7),
  deviceIdInString: text(8),
  formattedTextKey: text(9),
  formattedTextParameters: list(10, () => PushTextParameter),
}) {}

export class PushTextParameter extends record({ key: text(1), value: text(2) }) {}

/**
 * Logins can be given as a list or as one text in loginsInString; these are separate fields with
 * separate numbers, and setting one does not fill the other.
 */
export class PushTopicSubscription extends record({
  logins: texts(1),
  topic: text(2),
  loginsInString: text(3),
  deviceIdInString: text(4),
}) {}

/**
 * Shared by subscribing and unsubscribing, so that both identify a subscription by the same
 * fields. A field added for one of them alone must not go in here.
 */
const topic = ['logins', 'topic!', 'loginsInString', 'deviceIdInString'] as const;

// prettier-ignore
export class PushBackendService extends commandService({
  setLoginAndToken: command(1450, PushToken, ['login', 'token', 'fBDeviceUID', 'language', 'enabled',
    'oSVersion']),
  pushmessageSendToLogin: command(1451, PushMessage, ['type!', 'text!', 'logins!', 'pushMessageData']),
  pushmessageSendToLogins: command(1452, PushMessage, ['type!', 'text!', 'logins', 'pushMessageData',
    'loginsInString', 'deviceIdInString']),
  pushmessageSubscribeLoginToTopic: command(1453, PushTopicSubscription, topic),
  pushmessageUnsubscribeLoginFromTopic: command(1454, PushTopicSubscription, topic),
  changePushSettings: command(1460, PushToken, ['login', 'fBDeviceUID!', 'language!', 'enabled!']),
  pushmessageSendTopicToSubscribers: command(1461, PushMessage, ['text!', 'topic!', 'pushMessageData']),
  onPushmessage: notification(1462),
}) {}
