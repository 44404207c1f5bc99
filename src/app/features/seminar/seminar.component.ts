import { ChangeDetectionStrategy, Component, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, firstValueFrom, map, switchMap } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { failureText } from '@core/errors/command-error';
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
import { injectWhenReady } from '@ui/actions/when-ready';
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
  private readonly destroyRef = inject(DestroyRef);
  private readonly router = inject(Router);
  private readonly users = injectCommands(UsersService);
  private readonly check = injectFormCheck();
  private readonly whenReady = injectWhenReady();

  protected readonly languages = inject(LanguageOptionsService);
  protected readonly language = toSignal(this.languages.selectedLanguage$);
  protected readonly picture = inject(COMMON_ICONS).vexoacademy;
  protected readonly lessons = [1, 2, 3, 4, 5, 6].map((number) => `seminar.predef.welcome.lessons.${number}`);
  protected readonly step = signal<'welcome' | 'form'>('welcome');
  protected readonly form = inject(NonNullableFormBuilder).group({ email: '', name: '', phone: '' });
  protected readonly notice = signal<NotificationModel | undefined>(undefined);

  constructor() {
    const store = inject(Store);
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

  protected readonly proceed = async (): Promise<void> => {
    if (this.step() === 'welcome') {
      this.step.set('form');
      void this.analytics.logClick('seminar_thai_info');
    } else if (this.check(this.form, rules)) {
      const request = this.form.getRawValue();
      await this.whenReady(() => this.register(request));
    }
  };

  protected readonly cancel = async (): Promise<void> => {
    await this.analytics.logClick('seminar_thai_cancel');
    await this.router.navigate([AppRoutes.DEFAULT]);
  };

  private async register(request: Record<'email' | 'name' | 'phone', string>): Promise<void> {
    this.notice.set(undefined);
    try {
      const reply$ = this.users.userEnrollToTraining(request);
      const isAnswered = await firstValueFrom(reply$.pipe(map(() => true)), { defaultValue: false });
      if (!isAnswered) return this.notice.set({ severity: 'error', text: 'seminar.predef.form.unknown' });
      void this.analytics.logClick('seminar_thai_register');
      if (!this.destroyRef.destroyed) await this.router.navigate([AppRoutes.SEMINAR_REGISTER_SUCCESS]);
    } catch (error) {
      this.notice.set(refusalNotice('seminar.predef.form.refused', failureText(error)));
    }
  }
}
