/*
 * Runs insist on a real router whose start page refuses to be left once, as a page does when
 * leaving closes its dialog instead.
 */
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { insist } from './insist';

it('takes a step again that something else has been closed for', async () => {
  let hasDialog = true;
  // The first call finds the dialog, and the assignment yields false, which refuses the step; the
  // second call yields true.
  const closesDialog = () => !hasDialog || (hasDialog = false);
  TestBed.configureTestingModule({
    providers: [
      provideRouter([
        { path: 'start', canDeactivate: [closesDialog], children: [] },
        { path: '**', children: [] },
      ]),
    ],
  });
  const router = TestBed.inject(Router);
  await router.navigateByUrl('/start');
  await insist(router, () => router.navigateByUrl('/orders'));
  expect(router.url).toBe('/orders');
});
