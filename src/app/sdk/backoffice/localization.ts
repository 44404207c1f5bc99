/*
 * Fetches one localized text by language and key, and has a second command, without a request
 * record, for an update from the database.
 */
import { text } from '@core/codec/fields';
import { record } from '@core/codec/record';
import { command, commandService } from '../command-service';

export class LocalizationKey extends record({ language: text(1), key: text(2) }) {}
/**
 * Takes over the key's fields with their numbers 1 and 2, so a field added to LocalizationKey
 * appears here too and must not use number 3.
 */
export class LocalizationEntry extends record(LocalizationKey.fields, { value: text(3) }) {}

export class LocalizationService extends commandService({
  localizationGet: command(3250, LocalizationKey, ['language!', 'key!'], LocalizationEntry),
  localizationUpdateFromDb: command(3251),
}) {}
