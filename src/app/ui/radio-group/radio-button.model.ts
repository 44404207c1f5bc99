/*
 * Describes one option of a radio group. Callers pass the fields, some of them optional, and the
 * constructor fills the gaps, so that whoever draws the option finds each property set.
 */
import type { Observable } from 'rxjs';

export interface RadioButtonFields<Value> {
  /** What the control takes when this option is chosen. */
  value: Value;
  label$: Observable<string>;
  description$: Observable<string>;
  labelClass?: string;
  descriptionClass?: string;
  /** Address of a picture before the label. */
  iconSrc?: string;
  iconClass?: string;
}

/**
 * `Required` makes the compiler demand a property here for each field of the interface, including
 * optional ones.
 */
export class RadioButtonModel<Value = unknown> implements Required<RadioButtonFields<Value>> {
  readonly value: Value;
  readonly label$: Observable<string>;
  readonly description$: Observable<string>;
  readonly labelClass: string;
  readonly descriptionClass: string;
  readonly iconSrc: string;
  readonly iconClass: string;

  constructor(fields: RadioButtonFields<Value>) {
    this.value = fields.value;
    this.label$ = fields.label$;
    this.description$ = fields.description$;
    // Given classes replace the default ones and don't add to them; an empty string counts as
    // given.
    this.labelClass = fields.labelClass ?? 'text-base font-medium';
    this.descriptionClass = fields.descriptionClass ?? 'm-0 text-xs font-normal text-medium';
    this.iconSrc = fields.iconSrc ?? '';
    this.iconClass = fields.iconClass ?? '';
  }
}
