/*
 * Checks where a new ListPlace begins after a screen at /traders/12 was destroyed with its list at
 * 500. The same address and its parent get the offset back; /traders/1, merely the beginning of
 * the same string, starts at 0.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import type {} from '@ionic/core/components';
import { ListPlace } from './list-place';

@Component({ template: '' })
class Screen {
  readonly place = new ListPlace();

  constructor() {
    this.place.follow({ scrollOffset: () => 500, scrollElement: () => null }, () => []);
  }
}

it.each([
  ['/traders/12', 500],
  ['/traders/1', 0],
  // where a phone's way back leads
  ['/traders', 500],
])('the list of /traders/12 was left at 500 pixels, that of %s begins at %i', (address, offset) => {
  const router = { url: '/traders/12', currentNavigation: () => ({ trigger: 'popstate' }) };
  TestBed.configureTestingModule({ providers: [{ provide: Router, useValue: router }] });
  const left = TestBed.createComponent(Screen);
  // The address changes before the screen is destroyed, so the offset must belong to the earlier
  // one.
  router.url = '/home';
  left.destroy();
  router.url = address;
  expect(TestBed.createComponent(Screen).componentInstance.place.begin()).toBe(offset);
});
