/*
 * Leads a visitor through a seminar registration in two steps, a welcome and a form, with one
 * action that serves both. The first press reveals the form; later ones check it and, if it
 * passes, send it through sendOnce. The outcome either navigates to the success screen or becomes
 * a notice, while the form keeps what was typed. For a user who isn't a guest, name and email are
 * filled in beforehand, as long as nobody has started typing.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, switchMap } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { emailFailure } from '@core/forms/email';
import { type Rules, injectFormCheck, requiredText } from '@core/forms/form-check';
import { selectOnce } from '@core/state/select-once';
import { selectIdentity } from '@core/state/selectors';
import { ANALYTICS, COMMON_ICONS } from '@core/tokens';
import { injectCommands } from '@sdk/inject-commands';
import { UsersService } from '@sdk/users/users-service';
import { selectCurrentUser } from '@store/user/selectors';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { injectSendOnce } from '@ui/actions/send-once';
import { LocationBackComponent } from '@ui/back/location-back.component';
import { IonIcon } from '@ui/elements/ion-icon';
import { EnterDirective } from '@ui/forms/enter.directive';
import { FieldErrorComponent } from '@ui/forms/field-error.component';
import { LanguageOptionsService } from '@ui/language/language-options.service';
import { DigitOnlyDirective } from '@ui/number-field/digit-only.directive';
import { PageComponent } from '@ui/page/page.component';
import { NotificationComponent, type NotificationModel } from '@ui/status/notification.component';
import { refusalNotice } from '@ui/status/refusal-text';
import { BoldPipe, ColorPipe, ListPipe, MultilinePipe, TextNowrapPipe } from '@ui/text/markup.pipes';

const required = requiredText();
/**
 * The keys match the controls of the form group below. The address goes to emailFailure only if
 * the required check found nothing, so an empty field is reported as missing and not as malformed.
 */
const rules: Rules = {
  email: (email) => required(email) ?? emailFailure(email),
  name: required,
  phone: required,
};

@Component({
  selector: 'kx-seminar',
  imports: [
    BoldPipe,
    BusyLabelComponent,
    ColorPipe,
    DigitOnlyDirective,
    EnterDirective,
    FieldErrorComponent,
    IonButton,
    IonIcon,
    IonInput,
    ListPipe,
    LocationBackComponent,
    MultilinePipe,
    NotificationComponent,
    PageComponent,
    ProcessingActionDirective,
    ReactiveFormsModule,
    TextNowrapPipe,
    TranslatePipe,
  ],
  templateUrl: './seminar.component.html',
  host: { class: 'contents' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SeminarComponent {
  private readonly analytics = inject(ANALYTICS);
  private readonly router = inject(Router);
  private readonly users = injectCommands(UsersService);
  private readonly check = injectFormCheck();
  private readonly sendOnce = injectSendOnce();

  protected readonly languages = inject(LanguageOptionsService);
  protected readonly language = toSignal(this.languages.selectedLanguage$);
  protected readonly picture = inject(COMMON_ICONS).vexoacademy;
  /**
   * Translation keys ending in 1 to 6. Another lesson needs its number here and a text under the
   * same key.
   */
  protected readonly lessons = [1, 2, 3, 4, 5, 6].map((number) => `seminar.predef.welcome.lessons.${number}`);
  /**
   * Begins at the welcome; proceed moves it to the form, and nothing in this class moves it back.
   */
  protected readonly step = signal<'welcome' | 'form'>('welcome');
  /**
   * Non-nullable controls go back to an empty string on a reset, so the raw value sent to the
   * server holds strings and no null.
   */
  protected readonly form = inject(NonNullableFormBuilder).group({ email: '', name: '', phone: '' });
  protected readonly notice = signal<NotificationModel | undefined>(undefined);

  constructor() {
    const store = inject(Store);
    // The user is asked for only after the identity has turned out not to be a guest's. Whether
    // the form is pristine is checked when the user arrives, not when the screen opens. Patching
    // from code leaves the form pristine, so only the visitor's own input blocks it. Since
    // takeUntilDestroyed stands last, it also ends the inner wait for the user.
    store
      .pipe(
        selectOnce(selectIdentity),
        filter(({ isGuest }) => !isGuest),
        switchMap(() => store.pipe(selectOnce(selectCurrentUser))),
        // after a reload the user may come later than the first letters
        filter(() => this.form.pristine),
        takeUntilDestroyed(),
      )
      .subscribe(({ firstName, lastName, email }) =>
        this.form.patchValue({
          // without any name a lone blank would pass for one
          name: firstName || lastName ? `${firstName ?? ''} ${lastName ?? ''}` : '',
          email: email ?? '',
        }),
      );
  }

  /**
   * An arrow function in a field keeps its `this` when the template hands it on as a value. The
   * promise lasts until a registration has ended, so whoever awaits it can show the action as
   * busy. A form that fails the check sends nothing and resolves at once.
   */
  protected readonly proceed = async (): Promise<void> => {
    if (this.step() === 'welcome') {
      this.step.set('form');
      void this.analytics.logClick('seminar_thai_info');
    } else if (this.check(this.form, rules)) {
      await this.register();
    }
  };

  /**
   * The click is logged without being awaited, so a slow log doesn't hold up leaving the screen.
   */
  protected readonly cancel = async (): Promise<void> => {
    void this.analytics.logClick('seminar_thai_cancel');
    await this.router.navigate([AppRoutes.DEFAULT]);
  };

  private async register(): Promise<void> {
    // Removes the notice of an earlier try, which would otherwise stand beside the new one while
    // it runs.
    this.notice.set(undefined);
    const outcome = await this.sendOnce({
      name: 'seminar.predef.welcome.header',
      done: 'seminar.predef.form.success.header',
      request: this.users.userEnrollToTraining(this.form.getRawValue()),
      // Runs only for a registration that went through, so refused or unsent ones don't count as
      // registered in the analytics.
      onDone: () => void this.analytics.logClick('seminar_thai_register'),
    });
    // Only a finished registration leaves the screen. The other three states set a notice and keep
    // the form as typed, so the client can correct it or press again. Without an outcome no case
    // matches, and the screen stays as it is with no notice.
    switch (outcome?.state) {
      case 'done':
        return void (await this.router.navigate([AppRoutes.SEMINAR_REGISTER_SUCCESS]));
      case 'refused':
        // The server's own text is passed along, so the notice can say more than the general
        // refusal.
        return this.notice.set(refusalNotice('seminar.predef.form.refused', outcome.text));
      case 'unsent':
        return this.notice.set({ severity: 'error', text: 'tandix.request.offline' });
      case 'unknown':
        return this.notice.set({ severity: 'error', text: 'seminar.predef.form.unknown' });
    }
  }
}
