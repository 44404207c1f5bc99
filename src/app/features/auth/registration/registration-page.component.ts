/*
 * Lays out a page around a form that the parent projects into it and leaves decisions about that
 * form to the parent: inputs switch the title and the loader, and a tap on the flag only emits an
 * event. The way back and the offer of a language are settled once, when the component is made,
 * while the flag follows the stream of the language service.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { LocaleService } from '@core/locale/locale.service';
import { NavigateBackComponent } from '@ui/back/navigate-back.component';
import { wayBackTo } from '@ui/back/way-back';
import { IonIcon } from '@ui/elements/ion-icon';
import { LanguageOptionsService } from '@ui/language/language-options.service';
import { PageComponent } from '@ui/page/page.component';
import { LoaderComponent } from '@ui/status/loader.component';
import { backToLogin } from '../back-to-login';

/** What stands around either form: the way back, the language picker and its overlay. */
@Component({
  selector: 'kx-registration-page',
  imports: [IonIcon, LoaderComponent, NavigateBackComponent, PageComponent],
  template: `
    <kx-page plain [heading]="hasTitle() ? 'components.register.header' : undefined">
      <kx-navigate-back back [data]="back" />
      @if (isLanguageOffered && language(); as current) {
        <button
          class="flex size-touch items-center justify-center"
          corner
          type="button"
          [attr.aria-label]="current.name"
          (click)="languageWanted.emit()"
        >
          <ion-icon aria-hidden="true" class="size-6" [src]="'assets/flags/' + current.flagId + '.svg'" />
        </button>
      }
      <ng-content />
    </kx-page>
    @if (isCovered()) {
      <div class="absolute inset-0 z-10 flex bg-surface/80"><kx-loader class="m-auto" /></div>
    }
  `,
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RegistrationPageComponent {
  readonly hasTitle = input(true);
  /**
   * The loader lies over the page as a sibling, so the projected form stays in place underneath
   * and keeps its state.
   */
  readonly isCovered = input(false);
  readonly languageWanted = output();

  private readonly origin = inject(ActivatedRoute).snapshot.queryParamMap.get('from');
  /**
   * An empty value counts as none: both `?from=` and a query without `from` lead back to the
   * login.
   */
  protected readonly back = this.origin ? wayBackTo(this.origin) : backToLogin;
  /**
   * A plain boolean read once, so a later change of the locale neither shows nor hides the button.
   */
  protected readonly isLanguageOffered = !!inject(LocaleService).isLocaleUnsupported();
  /**
   * Undefined until the stream first emits; the template waits for it, as the button needs a name
   * and a flag.
   */
  protected readonly language = toSignal(inject(LanguageOptionsService).selectedLanguage$);
}
