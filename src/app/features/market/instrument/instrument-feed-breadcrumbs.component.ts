/*
 * Shows up to two badges for an instrument on a feed: its category, under a key that begins with
 * 'instruments.category.', and the feed's name or, when that is empty, its description. A null
 * category gives no first badge, and a feed with neither text no second.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { Feed } from '@sdk/aggregator/feeds';
import type { Instrument } from '@sdk/instruments/instrument';
import { BadgeComponent } from '@ui/badge/badge.component';

/** What kind of instrument it is, and whose prices are shown. */
@Component({
  selector: 'kx-instrument-feed-breadcrumbs',
  imports: [BadgeComponent],
  template: `
    @let shown = instrumentFeed();
    @if (shown.instrument.category !== null) {
      <kx-badge [text]="'instruments.category.' + shown.instrument.category" />
    }
    @if (shown.feed.name || shown.feed.description; as feed) {
      <kx-badge [text]="feed" />
    }
  `,
  host: { class: 'flex flex-wrap gap-1.5' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InstrumentFeedBreadcrumbsComponent {
  readonly instrumentFeed = input.required<{ readonly instrument: Instrument; readonly feed: Feed }>();
}
