const sdk = 'com.ombrix.client.sdk.exceptions.';

/**
 * What the engine's own code throws. Anything else that is caught came from the script environment: a
 * `TypeError`, or whatever a script threw.
 */
export class EngineException extends Error {
  /** The name under which the page is told of this kind of failure. */
  readonly kind: string = `${sdk}EngineException`;
}

/** Something that has to be there is missing. */
export class NullPointerException extends EngineException {
  override readonly kind = 'NullPointerException';
}

export class IllegalArgumentException extends EngineException {
  override readonly kind = 'IllegalArgumentException';
}

export class IllegalStateException extends EngineException {
  override readonly kind = 'IllegalStateException';
}

export class ClassCastException extends EngineException {
  override readonly kind = 'ClassCastException';
}

export class IndexOutOfBoundsException extends EngineException {
  override readonly kind = 'IndexOutOfBoundsException';
}

/** Several failures of one dispatch. */
export class UmbrellaException extends EngineException {
  override readonly kind = 'UmbrellaException';

  constructor(readonly causes: readonly unknown[]) {
    super();
  }
}

/** A failure that came from the page: a callback of the page's threw. */
export class ProxiedException extends EngineException {
  override readonly kind = `${sdk}ProxiedException`;

  constructor(
    readonly errorType: string | null,
    readonly errorMessage: string | null,
    readonly stackTraceLines: readonly string[],
  ) {
    super(errorMessage ?? '');
  }
}

export class UnableToBuildProxyException extends EngineException {
  override readonly kind = `${sdk}UnableToBuildProxyException`;

  constructor(type: string) {
    super(`Unable to build proxy for type ${type}`);
  }
}
