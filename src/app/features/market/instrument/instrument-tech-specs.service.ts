/*
 * Supplies the trading terms with an instrument's rule, its trading hours and the current user.
 * Rules come from the store, which is asked to load those it lacks; hours come from the aggregator
 * and are laid out by `tradingHoursTable`, with a conversion to the device's clock.
 */
import { Injectable, InjectionToken, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { type Observable, map, of, switchMap, take } from 'rxjs';
import { LocaleService } from '@core/locale/locale.service';
import type { Dayjs } from '@core/text/dates';
import type { InstrumentRule } from '@sdk/accounts/instrument-rule';
import { AggregatorService } from '@sdk/aggregator/aggregator-service';
import { injectCommands } from '@sdk/inject-commands';
import { loadDefaultInstrumentRule, loadInstrumentRule } from '@store/instrument-rules/actions';
import { selectInstrumentRuleOrDefault } from '@store/instrument-rules/selectors';
import { selectCurrentUser } from '@store/user/selectors';
import { type TradingHoursTable, tradingHoursTable } from './trading-hours';

export const INSTRUMENT_TECH_SPECS_ICONS = new InjectionToken('instrument_tech_specs_icons_token', {
  factory: () => ({
    back: 'assets/icons/icon_back.svg',
    info: 'assets/icons/icon_info.svg',
    negative: 'assets/icons/close.svg',
    positive: 'assets/icons/check.svg',
  }),
});

/** What the trading terms show beside the instrument itself. */
@Injectable({ providedIn: 'root' })
export class InstrumentTechSpecsService {
  private readonly store = inject(Store);
  private readonly aggregator = injectCommands(AggregatorService);
  private readonly locale = inject(LocaleService);

  readonly currentUser$ = this.store.select(selectCurrentUser);

  /** That of the current account, or else the general one. One that isn't known yet is loaded and follows. */
  instrumentRuleBySymbol(symbol: string): Observable<InstrumentRule | undefined> {
    const rules = this.store.select(selectInstrumentRuleOrDefault({ symbol }));
    // `take(1)` settles once whether anything must be loaded, so later store changes can't
    // dispatch the loads again.
    return rules.pipe(
      take(1),
      switchMap((rule) => {
        // A known rule is given once and the stream completes; later changes to it don't reach
        // this subscriber.
        if (rule) return of(rule);
        this.store.dispatch(loadInstrumentRule({ symbol }));
        this.store.dispatch(loadDefaultInstrumentRule({ symbol }));
        // This stream stays open: it gives undefined first, then whichever rule the selector
        // finds.
        return rules;
      }),
    );
  }

  tradingHoursByInstrumentId(instrumentId: number): Observable<TradingHoursTable> {
    // The server's zone is in hours, so 2 becomes 120 minutes; text that is no number counts as 0.
    const serverOffset = 60 * (Number(this.locale.getServerTimeZone()) || 0);
    const toLocal = (serverTime: Dayjs) => {
      // Taking the server's offset off gives the true moment, whose own device offset is then
      // added, so a clock change within the week is respected. With the server at +2 and the
      // device at +1, 09:00 becomes 07:00 and then 08:00.
      const moment = serverTime.subtract(serverOffset, 'minute');
      return moment.add(moment.local().utcOffset(), 'minute');
    };
    return this.aggregator
      .aggregatorNextTradingHours({ instrumentId })
      .pipe(map((hours) => tradingHoursTable(hours, toLocal)));
  }
}
