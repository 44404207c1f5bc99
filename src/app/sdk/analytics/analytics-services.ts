/*
 * Links a user's installation to its identifier at AppsFlyer or Firebase, with one record and one
 * single-command service for each.
 */
import { id, text, uint } from '@core/codec/fields';
import { record } from '@core/codec/record';
import { command, commandService } from '../command-service';

/**
 * Shared by both records; number 3 is left free for the identifier that each adds.
 */
const installation = { userId: id(1), login: text(2), platform: text(4), lastUpdate: uint(5), id: id(6) };

export class AppsflyerUser extends record(installation, { appsflyerId: text(3) }) {}
export class FirebaseUser extends record(installation, { firebaseId: text(3) }) {}

export class AppsflyerBackendService extends commandService({
  appsflyerSetUser: command(1480, AppsflyerUser, ['appsflyerId!', 'platform!']),
}) {}

export class FirebaseBackendService extends commandService({
  firebaseSetUser: command(1485, FirebaseUser, ['firebaseId!', 'platform!']),
}) {}
