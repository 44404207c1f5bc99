import { text } from '@core/codec/fields';
import { record } from '@core/codec/record';

/** Filters take tags as records; on the wire they equal a list of texts. */
export class TagItem extends record({ tag: text(1) }) {}
