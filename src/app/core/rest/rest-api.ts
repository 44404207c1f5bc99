/*
 * Turns tables of operations into injectable client classes. `restApi` puts a method on a class
 * for each entry, and that method passes its arguments on to `send`. There the required parameters
 * are checked, the values are spread over path, query and body, the headers are added, and the
 * Observable of HttpClient is returned. The clients share the injected ApiConfiguration: when it
 * has no base path, the first client constructed writes one into it, and later ones use that.
 */
import {
  HttpClient,
  HttpContext,
  type HttpEvent,
  HttpHeaders,
  HttpParams,
  type HttpResponse,
} from '@angular/common/http';
import { InjectionToken, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { ApiConfiguration } from './api-configuration';
import {
  type DataOf,
  type Operation,
  type Operations,
  type ParametersOf,
  type RestEnvelope,
  pathParameters,
} from './operations';
import { UriParameterCodec, addToHttpParams } from './query-parameters';

/** Milliseconds. The line to the trading server may be silent as long; a browser alone would wait for minutes. */
const PATIENCE = 60_000;

/** For a configuration that names no base path. */
export const BASE_PATH = new InjectionToken<string | readonly string[]>('basePath');

export interface SendOptions {
  /** In place of JSON. */
  readonly httpHeaderAccept?: string;
  /** For the interceptors. */
  readonly context?: HttpContext;
}
interface Observed<Data> {
  body: RestEnvelope<Data>;
  response: HttpResponse<RestEnvelope<Data>>;
  events: HttpEvent<RestEnvelope<Data>>;
}

/**
 * One method an operation. It throws at once when a required parameter is missing; the request goes out each time
 * that somebody subscribes.
 */
type Api<Table extends Operations> = RestClient & {
  /**
   * The first argument exists only if the operation has parameters, and is then demanded even when
   * each of them is optional. `observe` chooses the result: the envelope by default, or the whole
   * response or the events.
   */
  readonly [Name in keyof Table]: <Observe extends keyof Observed<unknown> = 'body'>(
    ...call: [
      ...(Record<never, never> extends Record<keyof ParametersOf<Table[Name]>, unknown>
        ? []
        : [parameters: ParametersOf<Table[Name]>]),
      observe?: Observe,
      reportProgress?: boolean,
      options?: SendOptions,
    ]
  ) => Observable<Observed<DataOf<Table[Name]>>[Observe]>;
};

/** Makes the class of an API from its table of operations. */
export function restApi<Table extends Operations>(operations: Table): new () => Api<Table> {
  // A subclass for each table keeps the methods of one API off the others. An operation must not
  // share a name with a member of RestClient: one called `send` would replace the method that all
  // of them go through.
  class Client extends RestClient {}
  for (const [name, operation] of Object.entries(operations)) {
    Object.defineProperty(Client.prototype, name, {
      value(this: RestClient, ...call: unknown[]) {
        // Mirrors the type above. When there are no parameters the call starts with `observe`, so
        // an empty record goes in front: `getInfo('body', false)` reaches `send` as `{}, 'body',
        // false`.
        const takesNothing = !pathParameters(operation).length && !Object.keys(operation.parameters).length;
        return this.send(name, operation, ...((takesNothing ? [{}, ...call] : call) as SendArguments));
      },
    });
  }
  return Client as unknown as new () => Api<Table>;
}

type SendArguments = [
  parameters: Readonly<Record<string, unknown>>,
  observe?: keyof Observed<unknown>,
  reportProgress?: boolean,
  options?: SendOptions,
];

export class RestClient {
  readonly httpClient = inject(HttpClient);
  readonly configuration = inject(ApiConfiguration);
  readonly basePath = 'http://127.0.0.1:4201';
  readonly defaultHeaders = new HttpHeaders();
  /**
   * Reads `configuration`, so it has to stay below that field.
   */
  readonly encoder = this.configuration.encoder ?? new UriParameterCodec();

  constructor() {
    // The token may hold one address, a list or nothing; flattening makes a list of each, and the
    // first entry counts. An empty list gives undefined and leads to the local default.
    const given = [inject(BASE_PATH, { optional: true }) ?? []].flat()[0];
    this.configuration.basePath ??= given ?? this.basePath;
  }

  send(
    name: string,
    operation: Operation,
    ...[parameters, observe = 'body', reportProgress = false, options = {}]: SendArguments
  ): Observable<unknown> {
    const { configuration } = this;
    const inPath = pathParameters(operation);
    const others = Object.entries(operation.parameters);
    const required = [...inPath, ...others.filter(([, one]) => one.isRequired).map(([key]) => key)];
    // Only null and undefined count as missing; 0 and false pass. Path parameters are looked at
    // first, so `createDeposit({})` complains of `account` and not of the body.
    const missing = required.find((key) => (parameters[key] ?? null) === null);
    if (missing) {
      throw new Error(`Required parameter ${missing} was null or undefined when calling ${name}.`);
    }

    // HttpParams and HttpHeaders are immutable: each change returns a new object, and a result
    // that isn't assigned is lost.
    let params = new HttpParams({ encoder: this.encoder });
    let body: unknown;
    for (const [key, one] of others) {
      // `creationTimeFrom` goes out as `creation_time_from`. Names inside a record or a body are
      // not converted.
      if (one.in === 'body') body = parameters[key];
      else params = addToHttpParams(params, parameters[key], snakeCase(key));
    }

    const accept = options.httpHeaderAccept ?? configuration.selectHeaderAccept(['application/json']);
    const token = operation.isOpen ? undefined : configuration.lookupCredential('Lk2Token');
    let headers = this.defaultHeaders;
    if (token) headers = headers.set('Authorization', `Bearer ${token}`);
    if (accept) headers = headers.set('Accept', accept);
    const contentType = configuration.selectHeaderContentType(['application/json']);
    if (body && contentType) headers = headers.set('Content-Type', contentType);

    // The replacement is a function because in a plain string `$&` and the like would be read as
    // patterns. Each placeholder is replaced once.
    const path = inPath.reduce(
      (text, key) => text.replace(`{${key}}`, () => this.inPath(key, parameters[key])),
      operation.path,
    );
    return this.httpClient.request(operation.method, `${configuration.basePath}${path}`, {
      context: options.context ?? new HttpContext(),
      params,
      body,
      responseType: this.responseType(accept),
      withCredentials: configuration.withCredentials,
      headers,
      observe,
      reportProgress,
      timeout: PATIENCE,
    });
  }

  private inPath(name: string, value: unknown): string {
    const style = { in: 'path', style: 'simple', explode: false, dataType: 'string' } as const;
    return this.configuration.encodeParam({ name, value, ...style });
  }

  /**
   * The test for text comes first, so "text/json" is read as text. With no Accept the answer is
   * read as JSON; "application/pdf" becomes a blob.
   */
  private responseType(accept = ''): 'text' | 'json' | 'blob' {
    if (accept.startsWith('text')) return 'text';
    return !accept || this.configuration.isJsonMime(accept) ? 'json' : 'blob';
  }
}

/**
 * Treats each capital by itself: `clientID` would become `client_i_d`.
 */
const snakeCase = (name: string) => name.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`);
