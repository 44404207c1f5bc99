/*
 * Checks two cases in which `ModalOpener` must drop a dialog: the address has changed by the time
 * it is presented, or the subscriber is gone before it is loaded. A stub takes the place of the
 * kit's controller and creates a plain div with just the methods that the opener calls.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { KIT_MODALS } from './kit-modals';
import { ModalOpener } from './modal-opener';

it('closes a dialog whose screen the client has left before he could see it', async () => {
  const modal = Object.assign(document.createElement('div'), {
    present: async () => {},
    dismiss: vi.fn(async () => true),
    // Never settles, so the stream is still open when the event below is sent.
    onDidDismiss: () => new Promise(() => {}),
  });
  TestBed.configureTestingModule({
    providers: [
      { provide: KIT_MODALS, useValue: { create: async () => modal } },
      { provide: TranslateService, useValue: {} },
    ],
  });
  const opened = vi.fn();
  const load = async () => class {};
  TestBed.inject(ModalOpener).open({ load, classes: [], resultWhen: 'closed', opened }).subscribe();
  // The opener attaches its listeners before it calls `opened`, so the event can't come too early
  // from here on.
  await vi.waitFor(() => expect(opened).toHaveBeenCalled());
  const asked = location.pathname;
  history.replaceState(null, '', '/elsewhere');
  modal.dispatchEvent(new Event('ionModalDidPresent'));
  // `dispatchEvent` runs the listener before it returns, so the address can be put back before the
  // check.
  history.replaceState(null, '', asked);
  expect(modal.dismiss).toHaveBeenCalledOnce();
});

it('opens no dialog that was given up while it was loading', async () => {
  const modal = Object.assign(document.createElement('div'), {
    present: async () => {},
    onDidDismiss: async () => ({ data: 'picked' }),
  });
  const create = vi.fn(async (_: { component: unknown }) => modal);
  TestBed.configureTestingModule({
    providers: [
      { provide: KIT_MODALS, useValue: { create } },
      { provide: TranslateService, useValue: {} },
    ],
  });
  const opener = TestBed.inject(ModalOpener);
  const open = (component: new () => unknown) =>
    opener.open({ load: async () => component, classes: [], resultWhen: 'closed' });
  class GivenUp {}
  class Wanted {}
  // Subscribing starts the loading at once, but its promises settle only after this line, when the
  // subscriber is closed already.
  open(GivenUp).subscribe().unsubscribe();
  const picked = vi.fn();
  open(Wanted).subscribe(picked);
  await vi.waitFor(() => expect(picked).toHaveBeenCalledWith('picked'));
  expect(create.mock.calls.map(([{ component }]) => component)).toEqual([Wanted]);
});
