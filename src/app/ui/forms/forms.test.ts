import { Component, ErrorHandler, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { provideTranslateService } from '@ngx-translate/core';
import { of, throwError } from 'rxjs';
import { ModalService } from '../modal/modal.service';
import { bankFieldValidators } from './bank-field-validators';
import { DisableControlDirective } from './disable-control.directive';
import { FieldErrorComponent } from './field-error.component';
import { InputWithModalListComponent } from './input-with-modal-list.component';

const { iban, swift, fullname, lettersNumbersAndPunctuation: letters } = bankFieldValidators;

it.each([
  [iban, 'gb82west12345698765432', null],
  [iban, 'GB82 WEST 1234 5698 7654 32', 'ibanInvalidCharacters'],
  [iban, 'GB82WEST12345698765423', 'ibanInvalidCheckSum'],
  [iban, null, 'ibanInvalidCharacters'],
  [swift, 'ABCDE', 'swiftInvalidCharacters'],
  [swift, 'ABCDEFGH123', null],
  [fullname, "Anna-Maria O'Neil", null],
  [fullname, 'Anna  Maria', 'fullname'],
  [fullname, 'Anna ', 'fullname'],
  [fullname, '', 'fullname'],
  [letters, '', null],
  [letters, '12, Main St. - B', null],
  [letters, 'Müller', 'lettersNumbersAndPunctuation'],
])('bank detail %# "%s" has the error %s', (validate, value, error) => {
  expect(validate(new FormControl(value))).toEqual(error && { [error]: true });
});

describe('kx-field-error', () => {
  const errors = { ibanInvalidCheckSum: true, maxlength: true };
  const required = new FormControl('', bankFieldValidators.fullname);

  it('speaks once the field was touched, and prefers the common errors', async () => {
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    const fixture = TestBed.createComponent(FieldErrorComponent);
    fixture.componentRef.setInput('control', required);
    fixture.componentRef.setInput('errors', errors);
    await fixture.whenStable();
    const text = () => (fixture.nativeElement as HTMLElement).textContent.trim();
    expect(text()).toBe('');
    required.markAsTouched();
    await fixture.whenStable();
    expect(text()).toBe('validations.error.general.maxlength');
    fixture.componentRef.setInput('errors', { ibanInvalidCheckSum: true });
    await fixture.whenStable();
    expect(text()).toBe('validations.error.custom.ibanInvalidCheckSum');
    // without a word from the screen it tells the control's own
    fixture.componentRef.setInput('errors', undefined);
    await fixture.whenStable();
    expect(text()).toBe('validations.error.general.fullname');
    required.setValue('Ana Bell');
    await fixture.whenStable();
    expect(text()).toBe('');
  });
});

it('a list that could not be loaded opens at the next tap', async () => {
  const pick = vi.fn(() => of('EUR')).mockReturnValueOnce(throwError(() => new Error('no script')));
  const handleError = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: ModalService, useValue: { pick } },
      { provide: ErrorHandler, useValue: { handleError } },
    ],
  });
  const fixture = TestBed.createComponent(InputWithModalListComponent);
  fixture.componentRef.setInput('control', new FormControl(''));
  fixture.componentRef.setInput('listValues', ['EUR']);
  await fixture.whenStable();
  const picked: unknown[] = [];
  fixture.componentInstance.selectValue.subscribe((value) => picked.push(value));
  const field = fixture.nativeElement as HTMLElement;
  field.click();
  field.click();
  expect(picked).toEqual([undefined, 'EUR']);
  expect(handleError).toHaveBeenCalledOnce();
});

it('kxDisableControl disables its control from the start', async () => {
  @Component({
    imports: [DisableControlDirective, ReactiveFormsModule],
    template: `<input [formControl]="control" [kxDisableControl]="off()" />`,
  })
  class Host {
    readonly control = new FormControl('');
    readonly off = signal(true);
  }
  const fixture = TestBed.createComponent(Host);
  await fixture.whenStable();
  expect(fixture.componentInstance.control.disabled).toBe(true);
  fixture.componentInstance.off.set(false);
  await fixture.whenStable();
  expect(fixture.componentInstance.control.disabled).toBe(false);
});
