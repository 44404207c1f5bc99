import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  afterRenderEffect,
  computed,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { IonIcon } from '../elements/ion-icon';
import { BoldPipe, ColorPipe, EscapePipe, MultilinePipe } from '../text/markup.pipes';
import { injectClose } from './own-modal';

/** Texts are translation keys or ready to show; colours are names of the kit. */
export interface InfoModalData {
  iconSrc?: string | undefined;
  iconClass?: string;
  iconColor?: string;
  titleText?: string;
  titleTextParams?: Record<string, unknown>;
  titleClass?: string;
  titleColor?: string;
  descriptionText?: string;
  descriptionTextParams?: Record<string, unknown>;
  descriptionClass?: string;
  descriptionColor?: string;
  buttonText?: string;
  buttonTextParams?: Record<string, unknown>;
  buttonLabelClass?: string;
  /** Anything but an empty text adds a button that backs out. */
  backBtnText?: string;
}

@Component({
  selector: 'kx-modal-information',
  imports: [BoldPipe, ColorPipe, EscapePipe, IonButton, IonIcon, MultilinePipe, TranslatePipe],
  templateUrl: './info-modal.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InfoModalComponent {
  readonly info = input<InfoModalData>({});
  /** A few words under an icon are centred, a text to read is not. */
  protected readonly alignment = computed(() => (this.info().iconSrc ? 'text-center' : 'text-left'));
  /** Then keys have to reach the text too. */
  protected readonly scrolls = signal(false);
  private readonly text = viewChild.required<ElementRef<HTMLElement>>('text');
  protected readonly close = injectClose<InfoModalData>();

  constructor() {
    afterRenderEffect((onCleanup) => {
      const text = this.text().nativeElement;
      const observer = new ResizeObserver(() => this.scrolls.set(text.scrollHeight > text.clientHeight));
      observer.observe(text);
      onCleanup(() => observer.disconnect());
    });
  }
}
