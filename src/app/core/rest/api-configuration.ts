/*
 * Holds the base address and the credentials for requests to the personal area, and settles media
 * types and the encoding of path values. Injection yields the one instance that `forThisApp`
 * builds from the environment and the app's token. The constructor takes plain settings, all of
 * them optional, and fills in defaults.
 */
import type { HttpParameterCodec } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { address } from '@environments/address';
import { AppService } from '../app.service';
import { APP_ENVIRONMENT } from '../tokens';

/**
 * A function puts the reading off until `lookupCredential`, so a token that changes later is still
 * the current one.
 */
type Credential = string | undefined | (() => string | undefined);

/** A value that stands in a path. */
export interface PathParameter {
  readonly name: string;
  readonly value: unknown;
  readonly in: 'path';
  readonly style: 'simple';
  readonly explode: false;
  readonly dataType: 'string';
  readonly dataFormat?: 'date-time';
}

interface Settings {
  apiKeys?: Readonly<Record<string, string>>;
  username?: string;
  password?: string;
  accessToken?: Credential;
  basePath?: string;
  withCredentials?: boolean;
  encoder?: HttpParameterCodec;
  encodeParam?: (parameter: PathParameter) => string;
  credentials?: Readonly<Record<string, Credential>>;
}

/**
 * Takes "application/json; charset=utf-8" and "application/problem+json", but not "text/plain".
 */
const JSON_TYPE = /^(application\/json|[^;/ \t]+\/[^;/ \t]+[+]json)[ \t]*(;.*)?$/i;

/** Where the personal area is and who asks: one for the whole app. */
@Injectable({ providedIn: 'root', useFactory: forThisApp })
export class ApiConfiguration {
  readonly apiKeys: Settings['apiKeys'];
  readonly username: string | undefined;
  readonly password: string | undefined;
  readonly accessToken: Credential;
  /** Ends without a slash. */
  basePath: string | undefined;
  readonly withCredentials: boolean;
  readonly encoder: HttpParameterCodec | undefined;
  readonly encodeParam: (parameter: PathParameter) => string;
  /** A function is asked at every request. */
  readonly credentials: Readonly<Record<string, Credential>>;

  constructor(settings: Settings = {}) {
    const { username, password, accessToken } = settings;
    this.apiKeys = settings.apiKeys;
    this.username = username;
    this.password = password;
    this.accessToken = accessToken;
    this.basePath = settings.basePath;
    this.withCredentials = settings.withCredentials ?? false;
    this.encoder = settings.encoder;
    this.encodeParam = settings.encodeParam ?? ((parameter) => this.defaultEncodeParam(parameter));
    // The spread comes last, so credentials that are passed in replace the derived ones of the
    // same name. With only the username "a", Basic encodes "a:". `btoa` throws on characters
    // beyond Latin-1.
    this.credentials = {
      Basic: username || password ? btoa(`${username ?? ''}:${password ?? ''}`) : undefined,
      Bearer: accessToken,
      Lk2Token: accessToken,
      OmbrixToken: accessToken,
      ...settings.credentials,
    };
  }

  selectHeaderContentType(types: readonly string[]): string | undefined {
    return this.preferred(types);
  }

  selectHeaderAccept(types: readonly string[]): string | undefined {
    return this.preferred(types);
  }

  isJsonMime(type: string | null): boolean {
    return type !== null && (JSON_TYPE.test(type) || type.toLowerCase() === 'application/json-patch+json');
  }

  lookupCredential(name: string): string | undefined {
    const credential = this.credentials[name];
    return typeof credential === 'function' ? credential() : credential;
  }

  /**
   * A slash becomes %2F, so a value can't add a segment to the path. In a date-time the colons
   * become %3A.
   */
  defaultEncodeParam({ value, dataFormat }: PathParameter): string {
    const isMoment = dataFormat === 'date-time' && value instanceof Date;
    return encodeURIComponent(isMoment ? value.toISOString() : String(value));
  }

  /**
   * The first JSON type wins wherever it stands, else the first type; an empty list gives
   * undefined.
   */
  private preferred(types: readonly string[]): string | undefined {
    return types.find((type) => this.isJsonMime(type)) ?? types[0];
  }
}

/**
 * A hoisted function, since the decorator above refers to it before this line is reached.
 */
function forThisApp(): ApiConfiguration {
  // Fetched here and not inside `token`, which runs later, when `inject` would throw for want of
  // an injection context.
  const app = inject(AppService);
  const token = () => app.getOpenAPIToken();
  return new ApiConfiguration({
    basePath: address('http', inject(APP_ENVIRONMENT).openApi.url),
    credentials: { Lk2Token: token, Bearer: token },
  });
}
