/*
 * Draws a reCAPTCHA widget into its own element and passes the token on in two ways: as the value
 * of a form control, and as an event for a parent without a form. Drawing starts after the first
 * render and has to wait for the library's script. Until then a spinner shows, and a notice takes
 * its place if there is no site key or the loading fails. Once drawn, the widget reports through
 * callbacks, which may still come when the component is gone.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  afterNextRender,
  forwardRef,
  inject,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { type ControlValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { failureText } from '@core/errors/command-error';
import { LOGGER } from '@core/tokens';
import { Captcha } from '@shell/session/captcha';
import { NotificationComponent, type NotificationModel } from '@ui/status/notification.component';

/** Pixels that the puzzle's wide form needs. */
const WIDE = 304;

/**
 * The visible puzzle, or a banner that says why there is none. As a form control its value is the token, and empty
 * once that has expired. A token is good for one request: for the next one draw a new puzzle.
 */
@Component({
  selector: 'kx-captcha',
  imports: [IonSpinner, NotificationComponent, TranslatePipe],
  template: `
    <div #place class="flex justify-center"></div>
    @if (problem(); as notice) {
      <kx-notification [notification]="notice" />
    } @else if (!isDrawn()) {
      <ion-spinner class="mx-auto block" [attr.aria-label]="'utils.loading' | translate" />
    }
  `,
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => CaptchaComponent), multi: true }],
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CaptchaComponent implements ControlValueAccessor {
  readonly resolved = output<string>();
  /**
   * Public, since the login screen gives up its form only when this is true.
   */
  readonly isDrawn = signal(false);

  private readonly captcha = inject(Captcha);
  private readonly logger = inject(LOGGER);
  private readonly life = inject(DestroyRef);
  private readonly place = viewChild.required<ElementRef<HTMLElement>>('place');
  protected readonly problem = signal<NotificationModel | undefined>(undefined);
  private token = '';
  private changed?: (token: string) => void;
  /**
   * Set once the widget is drawn; until then there is nothing to reset.
   */
  private clear?: () => void;

  constructor() {
    // The widget needs an element that is in the page and laid out: its width decides on the form
    // of the puzzle.
    afterNextRender(() => {
      if (!this.captcha.v2Key) return this.fail('components.login.captcha.missing');
      this.draw().catch((error: unknown) => {
        this.logger.error(failureText(error));
        this.fail('components.login.captcha.notLoaded');
      });
    });
  }

  writeValue(token: string | null): void {
    // Emptying the control resets the puzzle, which is how a form asks for a new one after a
    // request. The first empty value that a form writes finds no token and resets nothing.
    if (this.token && !token) this.clear?.();
    this.token = token ?? '';
  }
  registerOnChange(changed: (token: string) => void): void {
    this.changed = changed;
  }
  /**
   * Empty on purpose of the interface alone: this control never reports itself as touched.
   */
  registerOnTouched(): void {}

  private async draw(): Promise<void> {
    const recaptcha = await this.captcha.load();
    // The client may have left while the script was loading; the place to draw in would be gone.
    if (this.life.destroyed) return;
    const place = this.place().nativeElement;
    // At a width of 303 the compact form is drawn, at 304 the normal one. The width is read once,
    // so a later change of it has no effect.
    const widget = recaptcha.render(place, {
      sitekey: this.captcha.v2Key,
      size: place.clientWidth < WIDE ? 'compact' : 'normal',
      callback: (token) => this.take(token),
      'expired-callback': () => this.take(''),
    });
    this.clear = () => recaptcha.reset(widget);
    this.isDrawn.set(true);
  }

  /**
   * Takes solved and expired puzzles alike. Expiry arrives as an empty token: the form control is
   * emptied, but `resolved` stays silent, so its listeners get only tokens that can be used.
   */
  private take(token: string): void {
    // Emitting from an output of a destroyed component throws.
    if (this.life.destroyed) return;
    this.token = token;
    this.changed?.(token);
    if (token) this.resolved.emit(token);
  }

  private fail(text: string): void {
    this.problem.set({ severity: 'error', header: 'components.login.captcha.needed', text });
  }
}
