import { text } from './fields';
import { record } from './record';

/** A text on its own: an instrument's symbol in most lists. */
export class StringValue extends record({ string: text(1) }) {}
