/*
 * Keeps a list of rates for each client and compares it with the market at each `step`. A
 * subscription fills the list, leaving out pairs without a rate, and `step` replaces entries in
 * place and notifies the client of each change. The market has to be advanced before `step`, which
 * reads its time.
 */
import { BackingFields } from '@core/codec/backing';
import { fill } from '@core/codec/record';
import { CurrencyRate } from '@sdk/wallet/currency';
import { WalletService } from '@sdk/wallet/wallet-service';
import { on, type Answer } from '../server/answers';
import type { Client } from '../server/client';
import type { Market } from './market';
import { rateOf } from './rates';
import { SECOND } from './schedule';

const wallet = WalletService.commands;

/** Sends each client the currency rates that it follows. A list replaces the one before. */
export class RateStream {
  private readonly followed = new Map<Client, CurrencyRate[]>();
  private sent = 0;

  constructor(private readonly market: Market) {}

  readonly answers: readonly Answer[] = [
    on(wallet.currencySubscribeRates, (payload, client) => {
      const pairs = (BackingFields.getArray(payload, 1) ?? []).map((pair) => new CurrencyRate(pair));
      const rates = pairs.flatMap((pair) => this.rate(pair) ?? []);
      this.followed.set(client, rates);
      return rates;
    }),
  ];

  forget(client: Client): void {
    this.followed.delete(client);
  }

  step(): void {
    const { time } = this.market;
    // Measured from the last round that went through, so calls 400 ms apart pass at every third
    // one.
    if (Math.abs(time - this.sent) < SECOND) return;
    this.sent = time;
    for (const [client, rates] of this.followed) {
      rates.forEach((old, i) => {
        const now = this.rate(old);
        // The date is not compared: a new date alone is no news.
        if (!now || (now.bid === old.bid && now.ask === old.ask)) return;
        rates[i] = now;
        // the same news comes under two names
        const isMarket = Math.floor(time / SECOND) % 10 === 0;
        // A change in second 20 goes out as the market change, one in seconds 21 to 29 as the rate
        // change.
        client.notify(isMarket ? wallet.onCurrencyMarketChanged : wallet.onCurrencyRatechanged, now);
      });
    }
  }

  private rate({ name1, name2 }: CurrencyRate): CurrencyRate | null {
    const rate = rateOf(this.market, name1 ?? '', name2 ?? '');
    return rate && fill(CurrencyRate, { name1, name2, ...rate, date: this.market.time });
  }
}
