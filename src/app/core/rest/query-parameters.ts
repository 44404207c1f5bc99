import type { HttpParameterCodec, HttpParams } from '@angular/common/http';

/** Encodes more than the framework's own codec, which leaves ":", "+" and others as they are. */
export class UriParameterCodec implements HttpParameterCodec {
  encodeKey = encodeURIComponent;
  encodeValue = encodeURIComponent;
  decodeKey = decodeURIComponent;
  decodeValue = decodeURIComponent;
}

/** A record goes by the names of its own properties: the server does not know the parameter's. */
export function addToHttpParams(parameters: HttpParams, value: unknown, name: string): HttpParams {
  const isRecord = typeof value === 'object' && !(value instanceof Date);
  return addToHttpParamsRecursive(parameters, value, isRecord ? undefined : name);
}

export function addToHttpParamsRecursive(parameters: HttpParams, value: unknown, name?: string): HttpParams {
  if (value === null || value === undefined) return parameters;
  if (Array.isArray(value)) {
    return value.reduce<HttpParams>((all, one) => addToHttpParamsRecursive(all, one, name), parameters);
  }
  if (value instanceof Date) {
    if (!name) throw new Error('key may not be null if value is Date');
    // the server filters by whole days in UTC
    return parameters.append(name, value.toISOString().slice(0, 10));
  }
  if (typeof value === 'object') {
    return Object.entries(value).reduce(
      (all, [key, one]) => addToHttpParamsRecursive(all, one, name ? `${name}.${key}` : key),
      parameters,
    );
  }
  if (!name) throw new Error('key may not be null if value is not object or array');
  return parameters.append(name, String(value));
}
