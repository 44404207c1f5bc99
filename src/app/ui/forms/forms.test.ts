import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { provideTranslateService } from '@ngx-translate/core';
import { bankFieldValidators } from './bank-field-validators';
import { DisableControlDirective } from './disable-control.directive';
import { FieldErrorComponent } from './field-error.component';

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
  });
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
