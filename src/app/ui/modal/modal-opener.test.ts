import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { KIT_MODALS } from './kit-modals';
import { ModalOpener } from './modal-opener';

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
  open(GivenUp).subscribe().unsubscribe();
  const picked = vi.fn();
  open(Wanted).subscribe(picked);
  await vi.waitFor(() => expect(picked).toHaveBeenCalledWith('picked'));
  expect(create.mock.calls.map(([{ component }]) => component)).toEqual([Wanted]);
});
