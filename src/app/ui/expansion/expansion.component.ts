import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  inject,
  input,
  linkedSignal,
  output,
} from '@angular/core';

/** A panel that folds: the elements marked `header` and `body` go into its row and under it. */
@Component({
  selector: 'kx-expansion',
  template: `
    <div
      class="header"
      role="button"
      tabindex="0"
      [attr.aria-expanded]="open()"
      (click)="toggle()"
      (keydown.enter)="toggle()"
      (keydown.space)="toggle(); $event.preventDefault()"
    >
      <span class="icon"></span>
      <div class="min-w-0 flex-1"><ng-content select="[header]" /></div>
    </div>
    @if (open()) {
      <div class="body"><ng-content select="[body]" /></div>
    }
  `,
  styleUrl: './expansion.component.css',
  host: { '[class.expanded]': 'open()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ExpansionComponent {
  readonly expanded = input(false);
  /** Brings the body into view when it opens. */
  readonly scrollContent = input(false);
  readonly stateChanged = output<boolean>();

  protected readonly open = linkedSignal(this.expanded);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected toggle(): void {
    this.open.update((open) => !open);
    if (this.open() && this.scrollContent()) setTimeout(() => this.showBody(), 50);
    this.stateChanged.emit(this.open());
  }

  private showBody(): void {
    this.host.querySelector('.body')?.scrollIntoView({ behavior: 'smooth', block: 'end' });
  }
}
