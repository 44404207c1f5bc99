import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { EnterDirective } from './enter.directive';

@Component({
  imports: [EnterDirective],
  template: '<div (kxEnter)="sent = sent + 1"><input /><button>Cancel</button></div>',
})
class FormComponent {
  sent = 0;
}

it.each([
  ['in a field', ['keydown input', 'keyup input'], 1],
  ['held in a field', ['keydown input', 'repeat input', 'keyup input'], 1],
  ['on a button', ['keydown button', 'keyup button'], 0],
  ['on a button that hands the focus on', ['keydown button', 'repeat input', 'keyup input'], 0],
  ['on what opened the form', ['repeat input', 'keyup input'], 0],
])('Enter %s', (_, steps, sent) => {
  const fixture = TestBed.createComponent(FormComponent);
  fixture.detectChanges();
  for (const [step, target] of steps.map((words) => words.split(' '))) {
    const repeat = step === 'repeat';
    const event = new KeyboardEvent(repeat ? 'keydown' : step!, { key: 'Enter', repeat, bubbles: true });
    fixture.nativeElement.querySelector(target).dispatchEvent(event);
  }
  expect(fixture.componentInstance.sent).toBe(sent);
});
