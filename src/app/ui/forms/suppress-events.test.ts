import { Component, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { SuppressEventsDirective } from './suppress-events.directive';

@Component({ imports: [SuppressEventsDirective], template: `<i [suppressEvents]="names()"></i>` })
class Host {
  readonly names = input<string | string[] | null>(null);
}

it.each([
  [null, ['mousedown', 'touchstart']],
  ['wheel', ['wheel']],
  [
    ['wheel', 'mousedown'],
    ['mousedown', 'wheel'],
  ],
  ['', []],
])('given %j swallows %j', async (names, swallowed) => {
  const fixture = TestBed.createComponent(Host);
  fixture.componentRef.setInput('names', names);
  await fixture.whenStable();
  const icon = (fixture.nativeElement as HTMLElement).querySelector('i')!;
  const isSwallowed = (name: string) => !icon.dispatchEvent(new Event(name, { cancelable: true }));
  expect(['mousedown', 'touchstart', 'wheel'].filter(isSwallowed)).toEqual(swallowed);
});
