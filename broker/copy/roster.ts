/** One of the traders whom the world begins with. */
export interface Character {
  readonly id: number;
  readonly strategy: string;
  readonly name: string;
  /** How often he is right about the direction, in the first and the second half of his past. */
  readonly skill: readonly [number, number];
  readonly deals: number;
  readonly symbols: readonly string[];
  readonly deposit: number;
  /** The performance fee in percent; 0 is no commission. */
  readonly fee: number;
  readonly weeks: number;
  readonly minEquityUsd: number;
  readonly followers: number;
}

/** Few and all priced in dollars: a past costs by the days of each walk that it looks at, and needs no rates. */
const symbols = ['XAUUSD', 'TSLA.nq', 'US500', 'EURUSD', 'AAPL.nq', 'WTI', 'MSFT.nq', 'GBPUSD', 'XAGUSD'];

/** Strategy, name, early and late skill in percent, deals, instruments, fee, least equity, followers. */
const table = `
Steady Harbour|Marta Ionescu|78|80|34|3|20|500|14
Gold Standard|Tomas Reyes|85|82|30|1|30|1000|11
Night Owl|Yuki Mori|30|25|28|2|0|100|0
Second Wind|Priya Nair|0|100|30|2|10|200|4
Blank Page|Jonas Weber|50|50|0|1|0|100|0
All Weather|Helen Okoye|72|70|40|9|25|2000|17
WWWWWWWWWWWWWWWWWWWW|Walter Wimmer|60|65|20|2|50|100|1
Faceless Fund|Nora Blom|66|62|24|4|15|300|3
Trend Rider|Diego Santos|74|68|26|3|20|500|6
Slow and Sure|Ingrid Dahl|70|76|16|2|0|100|9
Mean Machine|Omar Haddad|40|35|30|4|35|250|1
Opening Bell|Grace Lin|64|72|32|3|20|1000|5
Quiet Carry|Pavel Horak|58|60|18|2|5|100|2
Falling Knife|Rick Dalton|20|15|22|2|40|100|0
Blue Chips|Amelie Roux|68|74|24|3|10|500|12
Swing State|Kofi Mensah|55|45|28|5|20|200|2
Patient Capital|Elena Rossi|72|74|30|3|0|1000|8
Range Finder|Sven Olsen|62|58|22|2|15|100|3
Breakout Lab|Aisha Khan|80|60|34|6|30|750|7
High Roller|Victor Lang|76|84|26|2|45|50000|10
Contrarian|Lucia Ferrer|35|55|24|3|10|100|1
Oil and Metal|Bashir Noor|66|70|20|4|20|300|4
Index Hugger|Clara Vogel|56|58|14|1|0|100|2
Morning Scalper|Ben Carter|48|44|40|3|25|200|1
Long Horizon|Sofia Petrova|82|78|12|2|20|1500|6
Hot Hand|Leo Martins|95|20|30|3|30|100|3
Risk Parity|Hanna Berg|64|66|28|8|15|1000|5
Alpha Seeker|Ravi Menon|52|50|26|4|20|250|0
Tight Stops|Mia Jansen|60|68|32|2|10|100|2
Deep Value|Otto Frank|44|62|18|3|0|500|1
Momentum 24|Zara Ali|70|80|36|5|25|500|13
Cable Guy|Ian Fraser|54|52|20|1|5|100|0
Northern Star|Freja Holm|76|72|22|3|20|400|5
Red October|Max Sokol|28|32|24|2|15|100|0
Silver Lining|Ana Costa|42|74|26|2|10|200|3
Pivot Point|Chen Wei|58|64|30|4|20|300|2
Weekend Warrior|Tim Novak|46|40|10|2|0|100|0
Macro Mind|Leila Amari|68|66|24|6|30|2500|4
Small Steps|Emma Walsh|62|62|38|2|5|50|6
Last Mile|Noah Stein|50|58|16|3|10|100|1`;

const FIRST_TRADER = 90_001;
/** The address of her picture leads nowhere. */
export const FACELESS = 90_008;
/** Trades by the controls alone: the first client follows her, and has to keep still for every other test. */
export const QUIET = 90_017;

export const roster: ReadonlyMap<number, Character> = new Map(
  table
    .trim()
    .split('\n')
    .map((line, index) => {
      const [strategy = '', name = '', ...figures] = line.split('|');
      const [early = 0, late = 0, deals = 0, kinds = 0, fee = 0, minEquityUsd = 0, followers = 0] =
        figures.map(Number);
      const first = strategy.includes('Gold') ? 0 : index;
      const character: Character = {
        id: FIRST_TRADER + index,
        strategy,
        name,
        skill: [early / 100, late / 100],
        deals,
        symbols: Array.from({ length: kinds }, (_, i) => symbols[(first + i) % symbols.length]!),
        deposit: 10_000 * (1 + (index % 4)),
        fee,
        weeks: 2 ** (index % 3),
        minEquityUsd,
        followers,
      };
      return [character.id, character];
    }),
);

export const descriptionOf = ({ name, symbols }: Character) =>
  `I am ${name}, and I trade ${symbols.length > 1 ? `${symbols.length} instruments` : 'one instrument'} that I know well. ` +
  'A position is opened when the day has found its direction and closed before the night, so there are no swaps to pay. ' +
  'Some weeks end with a loss: follow me only with money that you can leave alone for a few months.';
