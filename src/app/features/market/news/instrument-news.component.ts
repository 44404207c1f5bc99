/*
 * Draws a news item as one button that hands the whole item back to the host when tapped, and
 * leaves it to the host to open it. The date is formatted in GMT, so it doesn't shift with the
 * reader's zone. What stands beside the text depends on the content type first: anything but
 * 'html' gets the document icon, even if it has a picture, and an 'html' item gets its picture if
 * there is one.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import type { NewsItem } from '@core/rest/news';
import { COMMON_ICONS } from '@core/tokens';
import { LocalizedDatePipe } from '@ui/dates/localized-date.pipe';
import { IonIcon } from '@ui/elements/ion-icon';
import { InstrumentLogoComponent } from '@ui/instrument/instrument-logo.component';

/** One news item. Hosts tune it by the variables that begin with `--news-item-`. */
@Component({
  selector: 'kx-instrument-news',
  imports: [InstrumentLogoComponent, IonIcon, LocalizedDatePipe],
  template: `
    @let item = content();
    <button type="button" (click)="newsSelected.emit(item)">
      <span class="information" [class.whole]="!item.url_pic">
        <span class="origin">
          @if (symbol()) {
            <kx-instrument-logo [symbol]="symbol()" />
          }
          <span>
            {{ item.timestamp | kxLocalizedDate: 'longDate' : 'GMT' }}
            @if (item.source) {
              • {{ item.source }}
            }
          </span>
        </span>
        <span class="title">{{ item.title }}</span>
      </span>
      @if (item.url_content_type !== 'html') {
        <ion-icon aria-hidden="true" [src]="documentIcon" />
      } @else if (item.url_pic) {
        <img alt="" class="picture" loading="lazy" [src]="item.url_pic" />
      }
    </button>
  `,
  styleUrl: './instrument-news.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InstrumentNewsComponent {
  /**
   * Without it no logo is drawn.
   */
  readonly symbol = input<string>();
  readonly content = input.required<NewsItem>();
  readonly newsSelected = output<NewsItem>();
  protected readonly documentIcon = inject(COMMON_ICONS).pdf;
}
