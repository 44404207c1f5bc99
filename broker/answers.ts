/*
 * Answers two numbered requests with fixed data: a guest login that points back to the local
 * server's own port, and a short list of instruments. Each reply is filled in as a typed record
 * and handed over as the plain backing object beneath it.
 */
import type { Backing } from '@core/codec/backing';
import { bool, code, double, int, text, uint, uints } from '@core/codec/fields';
import { fill, record } from '@core/codec/record';

/**
 * The numbers belong to the fields and have gaps, so a field can't be numbered by its place in the
 * list.
 */
class Login extends record({
  token: text(1),
  login: text(2),
  serverAddress: text(4),
  timezone: int(6),
  isGuest: bool(7),
  authResult: code(8),
  deviceId: text(10),
  pwaProtocolVersion: uint(13),
  rememberMe: bool(14),
  shouldShowGuest: bool(18),
  isLK2: bool(19),
}) {}

class Instrument extends record({
  symbol: text(1),
  path: text(2),
  description: text(3),
  id: uint(5),
  tickSize: double(24),
  tradable: bool(47),
  isTradingHours: bool(58),
  feedIds: uints(60),
}) {}

/**
 * An instrument's id is its place here plus one, so a row put in between changes the ids after it.
 */
const instruments = [
  ['TSLA.nq', '/Stocks/US/TSLA.nq', 'Tesla, Inc.', 0.01],
  ['EURUSD', '/Forex/Majors/EURUSD', 'Euro against US dollar', 0.00001],
] as const;

type Answer = (payload: Backing, server: { port: number }) => Backing;

/**
 * A number that is not in the table gives undefined, which the type does not show.
 */
export const answers: Readonly<Record<number, Answer>> = {
  96: (_, { port }) =>
    fill(Login, {
      login: 'guest-1',
      serverAddress: `localhost:${port}`,
      timezone: 3,
      isGuest: true,
      authResult: 0,
      deviceId: 'local-device',
      pwaProtocolVersion: 1,
      rememberMe: true,
      shouldShowGuest: true,
      isLK2: false,
    }).backingObject!,
  118: () => ({
    a1: instruments.map(
      ([symbol, path, description, tickSize], index) =>
        fill(Instrument, {
          symbol,
          path,
          description,
          id: index + 1,
          tickSize,
          tradable: true,
          isTradingHours: true,
          feedIds: [1],
        }).backingObject!,
    ),
  }),
};
