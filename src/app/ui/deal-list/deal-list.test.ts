/*
 * Renders the deal row and the deal list against a mock store, and checks what they show and
 * dispatch. The tests of the row go through `row`, which builds a deal, renders it and returns its
 * element. The test of the list switches the account in the store and reads the dispatched
 * actions.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { MockStore, provideMockStore } from '@ngrx/store/testing';
import { of } from 'rxjs';
import { Decimal } from '@core/codec/decimals';
import { Account } from '@sdk/accounts/account';
import { selectCurrentAccount, selectCurrentAccountCurrencyDigits } from '@store/accounts/selectors';
import { DealModel, DealViewType } from '@store/positions/deal-model';
import { selectPositionsSortingValue } from '@store/positions/selectors';
import { InstrumentLogoLoader } from '../instrument/instrument-logo-loader';
import { DealItemComponent } from './deal-item.component';
import { DealListComponent } from './deal-list.component';

/**
 * Starts from a real `DealModel`, so that whatever the class itself brings is there. The given
 * values are laid on last and win over the defaults.
 */
function deal(values: Partial<DealModel>): DealModel {
  return Object.assign(
    new DealModel(),
    { direction: 'buy', volume: 1, openPrice: new Decimal(100, 2) },
    values,
  );
}

describe('deals', () => {
  beforeEach(() => {
    // This observer never calls back, so nothing that waits for an element to come into view
    // happens in these tests.
    vi.stubGlobal(
      'IntersectionObserver',
      class {
        observe = vi.fn();
        disconnect = vi.fn();
      },
    );
    // The account has two digits, which the expected amounts rely on, and the sorting value -16
    // comes back as `current` in the last test.
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        provideMockStore({
          selectors: [
            { selector: selectCurrentAccount, value: undefined },
            { selector: selectCurrentAccountCurrencyDigits, value: 2 },
            { selector: selectPositionsSortingValue, value: -16 },
          ],
        }),
        { provide: InstrumentLogoLoader, useValue: { getImage: () => of(undefined) } },
      ],
    });
  });

  async function row(values: Partial<DealModel>): Promise<HTMLElement> {
    const fixture = TestBed.createComponent(DealItemComponent);
    // Set before the first rendering: `deal` is a required input, and reading it without a value
    // throws.
    fixture.componentRef.setInput('deal', deal(values));
    await fixture.whenStable();
    return fixture.nativeElement as HTMLElement;
  }

  it('writes a result in the digits of the account, and nothing gained as a loss', async () => {
    const none = await row({ netProfit: new Decimal(0, 5) });
    // The amount is made with 5, yet two decimals are expected, as the account says. Zero belongs
    // with the losses in colour.
    expect(none.querySelector('.text-right .text-danger')?.textContent.trim()).toBe('0.00');
    expect(none.querySelector('.text-right .text-success')).toBeNull();
    const gain = await row({ netProfit: new Decimal(1234.5, 5) });
    // White space is folded first: groups of digits may be parted by a no-break space, and the
    // template adds line breaks.
    expect(gain.querySelector('.text-right')?.textContent.replace(/\s+/g, ' ').trim()).toBe(
      '1 234.50 +1 234.50%',
    );
  });

  it('marks a copied deal, and shows when a closed one was closed', async () => {
    const copied = { signalTraderId: 1, signalOpeningOrderId: 2, signalDealId: 3 };
    expect((await row(copied)).querySelector('kx-badge')).not.toBeNull();
    const closed = await row({
      secondaryValueViewType: DealViewType.CLOSETIME,
      closeTime: new Date(2027, 0, 5, 12).getTime(),
    });
    expect(closed.querySelector('kx-badge')).toBeNull();
    expect(closed.querySelector('.text-right')?.textContent).toContain('05.01.2027');
  });

  it('offers its ways to sort once, when an account is there', async () => {
    const store = TestBed.inject(MockStore);
    const dispatched = vi.spyOn(store, 'dispatch');
    const fixture = TestBed.createComponent(DealListComponent);
    fixture.componentRef.setInput('deals', []);
    await fixture.whenStable();
    expect(dispatched).not.toHaveBeenCalled();
    // The first account sets off the action; the second shows that another one does not repeat it.
    // An overridden selector reaches its subscribers after `refreshState`.
    for (const currency of ['EUR', 'USD']) {
      store.overrideSelector(selectCurrentAccount, Object.assign(new Account(), { currency }));
      store.refreshState();
    }
    // An array must match in length too, so this also proves that there was exactly one action.
    // The numbers are the `DealField` values in the order of the list's sort fields.
    expect(dispatched.mock.calls.map(([action]) => action)).toMatchObject([
      {
        type: '[positions] sorting setup',
        current: -16,
        items: [16, 3, 5, 8, 14, 34, 9, 21].map((field) => ({ field })),
      },
    ]);
  });
});
