import { Logger } from './log/logger';

export type LoadFile = (name: string, callback: (code: number, text: string) => void) => void;

/** The variable in which a late script leaves its exports, and the one in which it finds what the engine lends it. */
export const EXPORTS_NAME = 'lateExports';
export const LENT_NAME = 'lentByEngine';

/**
 * What a late script takes from the running engine. Of any other module that it imports it brings a copy, so whatever
 * has state, or classes that are told by `instanceof`, belongs here.
 */
export const LENT_MODULES = [
  'ground/page',
  'ground/log/logger',
  'ground/draw/constants',
  'ground/errors/exceptions',
  'ground/handlers/localization',
] as const;

export type LentModules = Record<(typeof LENT_MODULES)[number], object>;

/** A module of the engine that may not be there yet. */
export interface Late<Exports> {
  /** Null until it has come. */
  readonly exports: Exports | null;
  /** Null, with a line in the log, when the script didn't come or is none; the next call asks again. */
  load(): Promise<Exports | null>;
}

/** For whoever has no loader, and has imported the module himself. */
export function atHand<Exports>(exports: Exports): Late<Exports> {
  return { exports, load: () => Promise.resolve(exports) };
}

/** A script that is fetched when it is first needed, and run in the engine's frame. */
export class LateScript<Exports> implements Late<Exports> {
  exports: Exports | null = null;
  private loading: Promise<Exports | null> | null = null;
  private failures = 0;

  constructor(
    private readonly name: string,
    private readonly loadFile: LoadFile,
    private readonly lent: Partial<LentModules>,
  ) {}

  load(): Promise<Exports | null> {
    return (this.loading ??= this.fetch().catch((failure: unknown) => {
      Logger.get().error(`Can't load ${this.name}`, failure);
      this.loading = null;
      this.failures++;
      return null;
    }));
  }

  private async fetch(): Promise<Exports> {
    // the loader keeps an answer with status 200 for good, be it a start page
    const address = this.failures ? `${this.name}?r=${this.failures}` : this.name;
    const [code, text] = await new Promise<[number, string]>((resolve) =>
      this.loadFile(address, (...answer) => resolve(answer)),
    );
    if (code !== 200) throw new Error(`Status ${code}`);
    const run = new Function(LENT_NAME, `${text}\nreturn ${EXPORTS_NAME};`) as (lent: object) => Exports;
    return (this.exports = run(this.lent));
  }
}
