import {
  ChangeDetectionStrategy,
  Component,
  Directive,
  ElementRef,
  computed,
  effect,
  inject,
  input,
} from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { forkJoin, map, merge, startWith, switchMap, takeWhile, timer } from 'rxjs';
import { drawIn } from '../pictures/picture-at';
import { InstrumentLogoLoader } from './instrument-logo-loader';

/** Milliseconds. Most pictures are there sooner, and a list that scrolls would start and end dozens of animations. */
const UNTIL_PULSE = 200;

/** Fills its element with a picture, closed off so that a drawing's ids don't meet those of another. */
@Directive({ selector: '[kxPicture]' })
export class PictureDirective {
  readonly kxPicture = input.required<Element | undefined>();

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const inside = element.attachShadow({ mode: 'closed' });
    effect(() => drawIn(inside, this.kxPicture()));
  }
}

/** An instrument's picture, or those of its two currencies, in a circle as large as the host makes it. */
@Component({
  selector: 'kx-instrument-logo',
  imports: [PictureDirective],
  template: `
    @for (picture of pictures(); track $index) {
      <div [kxPicture]="picture"></div>
    }
  `,
  styleUrl: './instrument-logo.component.css',
  host: {
    'aria-hidden': 'true',
    '[class.loading]': '!pictures()',
    '[class.pair]': 'pictures()?.length === 2',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InstrumentLogoComponent {
  readonly symbol = input<string | null>();
  readonly marginCurrency = input<string | null>();
  readonly profitCurrency = input<string | null>();

  /** The one in front comes last. */
  private readonly names = computed(() => {
    const [symbol, margin, profit] = [this.symbol(), this.marginCurrency(), this.profitCurrency()];
    if (margin && profit && margin !== profit) return [`${profit}_`, `${margin}_`];
    return symbol ? [symbol] : [];
  });

  private readonly loader = inject(InstrumentLogoLoader);
  /** Null while they are late. */
  protected readonly pictures = toSignal(
    toObservable(this.names).pipe(
      switchMap((names) =>
        merge(
          forkJoin(names.map((name) => this.loader.getImage(name))),
          timer(UNTIL_PULSE).pipe(map(() => null)),
        ).pipe(
          takeWhile((pictures) => !pictures, true),
          startWith([]),
        ),
      ),
    ),
    { initialValue: [] },
  );
}
