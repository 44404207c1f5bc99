/*
 * Describes the server's administration as records and a table of commands and notifications.
 * Three commands send fields: starting an instance, stopping one, and reporting feedback; the
 * others send none, and every command's reply comes as the raw payload. Ids 56 and 57 each stand
 * for both a command and a notification, which do not clash because they go through different
 * methods of the network.
 */
import { bool, bytes, id, int, text, uint } from '@core/codec/fields';
import { record } from '@core/codec/record';
import { command, commandService, notification } from '../command-service';
import type { UpdateType } from '../trading/enums';

/**
 * Starting and stopping both require the name, so a null one throws before anything is sent.
 */
export class InstanceNameRequest extends record({ instanceName: text(5) }) {}

/**
 * `sendAdminFeedback` requires just the message and does not name `timestamp` or `iP`, so those
 * stay behind even when set.
 */
export class AdminFeedback extends record({
  message: text(1),
  reporter: text(2),
  buildNumber: text(3),
  login: text(4),
  title: text(5),
  timestamp: uint(6),
  iP: text(7),
}) {}

/**
 * Read both from a notification and as a child of `InitData`. Number 25 is not taken; closing the
 * gap would shift the fields after it.
 */
export class ServerConfig extends record({
  serverName: text(1),
  companyName: text(2),
  serverType: uint(3),
  checkForUpdates: bool(4),
  updatesURL: text(5),
  tzOffset: int(6),
  dstEnabled: bool(7),
  eodTimeMinutes: uint(8),
  schedule: bytes(9),
  tempFolder: text(10),
  dataFolder: text(11),
  histFolder: text(12),
  logsFolder: text(13),
  bckpFolder: text(14),
  archFolder: text(15),
  level0BackupPeriod: uint(16),
  level0BackupMinutes: uint(17),
  level1BackupPeriod: uint(18),
  isStandBy: bool(19),
  masterHost: text(20),
  masterPort: uint(21),
  masterPassword: text(22),
  storeStatsPeriod: uint(23),
  domainUrl: text(24),
  lastCurrenciesUpdateTime: uint(26),
  privateDomainUrl: text(27),
}) {}

/**
 * The two ids differ in kind: the grantee's is an instance id, the granted one's is text.
 */
export class Grant extends record({
  idGrantee: id(1),
  typeName: text(2),
  value: uint(3),
  idGranted: text(4),
  updateType: uint<UpdateType>(63),
}) {}

/** Administration of the server; the app only reports its own errors. */
// prettier-ignore
export class CoreService extends commandService({
  confGet: command(18),
  confSet: command(19),
  restart: command(20),
  modulesGetAll: command(21),
  instGetAll: command(22),
  instCreate: command(23),
  instDrop: command(24),
  instStart: command(25, InstanceNameRequest, ['instanceName!']),
  instStop: command(26, InstanceNameRequest, ['instanceName!']),
  instRestart: command(27),
  instSetMode: command(28),
  instGetProperties: command(29),
  instSetProperties: command(30),
  getServerGroupName: command(31),
  entityInfoGet: command(37),
  permTypesGetAll: command(50),
  grantCreate: command(51),
  grantUpdate: command(52),
  grantDrop: command(53),
  grantGetGranted: command(54),
  grantGet: command(55),
  grantGetCurrentUser: command(56),
  sendAdminFeedback: command(57, AdminFeedback, ['message!', 'buildNumber', 'login', 'reporter', 'title']),
  userSessions: command(64),
  onServerInfo: notification(33, ServerConfig),
  onInstStateChanged: notification(34),
  onServerStarted: notification(42),
  onServerStopPending: notification(43),
  onGrantChanged: notification(56),
  onGrantInfo: notification(57, Grant),
  onUserPing: notification(94),
}) {}
