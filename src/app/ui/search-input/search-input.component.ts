/*
 * Joins a native text field to a stream of what is typed. Typing and the clear button go through
 * the InputValue setter into one subject; from there the text signal changes at once, while
 * valueChanged waits until 250 ms pass without a further change. An effect carries the text back
 * into the field, which matters when the change didn't come from typing.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  afterNextRender,
  effect,
  inject,
  input,
  viewChild,
} from '@angular/core';
import { outputFromObservable, toSignal } from '@angular/core/rxjs-interop';
import { COMMON_ICONS } from '@core/tokens';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { Subject, debounceTime } from 'rxjs';
import { IonIcon } from '../elements/ion-icon';
import { SuppressEventsDirective } from '../forms/suppress-events.directive';

const AFTER_THE_PAGE_HAS_COME_IN = 500;

@Component({
  selector: 'kx-search-input',
  imports: [IonIcon, SuppressEventsDirective, TranslatePipe],
  template: `
    <!-- one element each: a picture that arrives late would take the other's place -->
    @if (searchInProgress()) {
      <ion-icon aria-hidden="true" class="kx-icon ml-3 text-medium" [src]="icons.progress" />
    } @else {
      <ion-icon aria-hidden="true" class="kx-icon ml-3 text-medium" [src]="icons.search" />
    }
    <input
      #field
      type="text"
      autocapitalize="off"
      autocomplete="on"
      spellcheck="false"
      enterkeyhint="search"
      class="h-full min-w-0 flex-1 bg-transparent px-2 outline-none placeholder:text-medium"
      [attr.aria-label]="placeholder()"
      [placeholder]="placeholder()"
      [readonly]="disabled()"
      (input)="InputValue = field.value"
      (keydown.enter)="disabled() && field.click()"
    />
    @if (text()) {
      <button
        type="button"
        suppressEvents
        class="flex size-touch items-center justify-center text-medium"
        [attr.aria-label]="'utils.clear' | translate"
        (click)="InputValue = null"
      >
        <ion-icon aria-hidden="true" class="kx-icon" src="assets/search-input/clear.svg" />
      </button>
    }
  `,
  host: {
    class:
      'flex h-touch items-center rounded-control border border-field bg-surface focus-within:border-primary focus-within:outline-1 focus-within:outline-primary',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SearchInputComponent {
  readonly searchInProgress = input(false);
  readonly autofocus = input(false);
  /** Takes no typing; a tap goes to whoever shows the field. */
  readonly disabled = input(false);
  /**
   * Translated once, when the component is created; a later change of language doesn't reach this
   * default.
   */
  readonly placeholder = input<string>(inject(TranslateService).instant('utils.search'));

  protected readonly icons = inject(COMMON_ICONS);
  /**
   * Repeats aren't filtered: typing a letter and deleting it within 250 ms reports the old text
   * again.
   */
  private readonly changes = new Subject<string | null>();
  protected readonly text = toSignal(this.changes, { initialValue: '' });
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  /** What stands in the field once it has rested for a moment; null when it was cleared. */
  readonly valueChanged = outputFromObservable(this.changes.pipe(debounceTime(250)));

  get InputValue(): string | null {
    return this.text();
  }
  /**
   * Null stands for cleared and '' for emptied by hand; both hide the clear button, but listeners
   * of valueChanged can tell them apart.
   */
  set InputValue(text: string | null) {
    this.changes.next(text);
  }

  constructor() {
    effect(() => {
      const field = this.field().nativeElement;
      // After a clear, null becomes '' here, differs from what the field still holds and empties
      // it. After typing, both are equal and nothing is written.
      const text = this.text() ?? '';
      // what was typed is not written back: that would end a word that the keyboard is still composing
      if (field.value !== text) field.value = text;
    });
    let timer: ReturnType<typeof setTimeout>;
    afterNextRender(() => {
      // Read once after the first render, so switching autofocus on later does nothing.
      if (!this.autofocus()) return;
      timer = setTimeout(() => {
        const field = this.field().nativeElement;
        field.focus();
        // on a slow phone the dialog may still be hidden, and takes no focus yet
        field
          .closest('ion-modal')
          ?.addEventListener('ionModalDidPresent', () => field.focus(), { once: true });
      }, AFTER_THE_PAGE_HAS_COME_IN);
    });
    // Keeps the delayed focus from reaching for a field whose component is gone.
    inject(DestroyRef).onDestroy(() => clearTimeout(timer));
  }
}
