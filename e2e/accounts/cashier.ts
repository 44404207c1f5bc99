/*
 * Drives the broker's wallet routes straight over HTTP, without a browser. The login runs first
 * and fills the token that the requests after it carry; the functions returned share it through
 * their closure.
 */
import type { PersonalTransaction } from '@core/rest/wallet';
import type { Broker } from '../../broker/broker';
import { PASSWORD } from '../../broker/users/people';

/** The personal area on another device of a client: money moves there. */
export async function openCashier({ port }: Broker, email: string) {
  let bearer = '';
  async function ask<Data>(route: string, body?: object): Promise<Data> {
    // 'POST wallet/7/deposit' splits at its space into the method POST and the path
    // wallet/7/deposit.
    const [method, path] = route.split(' ');
    const response = await fetch(`http://127.0.0.1:${port}/v1/${path}`, {
      method: method!,
      headers: { Authorization: `Bearer ${bearer}` },
      ...(body && { body: JSON.stringify(body) }),
    });
    return ((await response.json()) as { data: Data }).data;
  }
  const login = { email, password: PASSWORD };
  bearer = (await ask<{ access_token: string }>('POST profile/authorize', login)).access_token;

  const transactions = (account: number) =>
    ask<{ list: PersonalTransaction[] }>(`GET wallet/${account}/transaction`);
  return {
    transactions,
    deposit: (account: number, amount: number) => ask(`POST wallet/${account}/deposit`, { amount }),
    withdraw: (account: number, amount: number) => ask(`POST wallet/${account}/withdraw`, { amount }),
    async cancelNewest(account: number) {
      const { list } = await transactions(account);
      // Newest means first in the list as the server sends it; for an empty list no request goes
      // out.
      if (list[0]) await ask(`DELETE wallet/${account}/transaction/${list[0].id}`);
    },
  };
}
