import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, EventEmitter, Output, input } from '@angular/core';
import { InstrumentLogoComponent } from './instrument-logo.component';

/** What the caption reads of an instrument; a card may have no more than a description. */
export interface CaptionedInstrument {
  readonly symbol?: string | null;
  readonly description?: string | null;
  readonly marginCurrency?: string | null;
  readonly profitCurrency?: string | null;
}

/**
 * An instrument's picture, symbol and description, in a row or in a column. An image marked `avatar` stands in for
 * the picture; other content follows the caption.
 */
@Component({
  selector: 'kx-instrument-info, kx-instrument-info-column',
  imports: [InstrumentLogoComponent, NgTemplateOutlet],
  templateUrl: './instrument-info.component.html',
  styleUrl: './instrument-info.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InstrumentInfoComponent {
  readonly instrument = input<CaptionedInstrument | null>();
  readonly viewOnly = input(false);
  // knows whether anybody listens: only then is the caption something to press
  @Output() readonly instrumentAction = new EventEmitter<void>();
}
