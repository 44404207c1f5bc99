/*
 * Checks that `dismissAll` works from the top down and stops at a dialog that has to stay or
 * refuses to go. Plain `ion-modal` elements with a `dismiss` of their own stand in the page for
 * real dialogs.
 */
import { DOCUMENT } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ModalOpener } from './modal-opener';
import { ModalService } from './modal.service';

it.each([
  ['the first that has to stay', 'cookie-modal', ['', 'cookie-modal']],
  ['the first that refuses', 'stubborn', ['', 'stubborn']],
  ['the last', 'other', []],
])('closes the dialogs down to %s, also when one is leaving by itself', async (_, middle, left) => {
  TestBed.configureTestingModule({ providers: [{ provide: ModalOpener, useValue: {} }] });
  const page = TestBed.inject(DOCUMENT);
  // The last one appended counts as the topmost, so 'leaving' is asked first.
  for (const id of ['', middle, 'leaving']) {
    const dismiss = async () => {
      if (id !== 'stubborn') modal.remove();
      // 'leaving' goes but answers false, so that answer alone must not end the loop.
      return id !== 'stubborn' && id !== 'leaving';
    };
    const modal = Object.assign(page.createElement('ion-modal'), { id, dismiss });
    page.body.append(modal);
  }
  await TestBed.inject(ModalService).dismissAll();
  const open = [...page.querySelectorAll('ion-modal')];
  open.forEach((modal) => modal.remove());
  expect(open.map(({ id }) => id)).toEqual(left);
});
