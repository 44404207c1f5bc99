/*
 * Draws a scrollable row of segments and reports the one that is chosen. The selection belongs to
 * the parent: choose emits the value, and the parent is expected to pass it back through selected,
 * which in turn makes the effect scroll to it.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  afterRenderEffect,
  inject,
  input,
  output,
} from '@angular/core';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';
import { TranslatePipe } from '@ngx-translate/core';

/** Segments that may be wider than the screen; the selected one is brought into view. */
@Component({
  selector: 'kx-segment-bar',
  imports: [IonSegment, IonSegmentButton, TranslatePipe],
  template: `
    <ion-segment [scrollable]="true" [value]="selected()" (ionChange)="choose($event.detail.value)">
      @for (segment of segments(); track segment.value) {
        <ion-segment-button [id]="segment.value" [value]="segment.value">
          {{ segment.text | translate }}
        </ion-segment-button>
      }
    </ion-segment>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SegmentBarComponent<Value extends string> {
  readonly segments = input.required<readonly { value: Value; text: string }[]>();
  readonly selected = input.required<string>();
  readonly chosen = output<Value>();

  constructor() {
    const page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.ownerDocument;
    // Runs after rendering, when the buttons exist, and again when selected changes. The button is
    // found by its id in the whole document, so the segment values must be unique among the ids on
    // the page.
    afterRenderEffect(() =>
      page
        .getElementById(this.selected())
        ?.scrollIntoView({ behavior: 'smooth', block: 'nearest', inline: 'center' }),
    );
  }

  protected choose(value: unknown): void {
    // Ionic's value is untyped. Looking it up among the segments gives it the type Value and drops
    // anything that isn't one of them, such as undefined.
    const segment = this.segments().find((each) => each.value === value);
    if (segment) this.chosen.emit(segment.value);
  }
}
