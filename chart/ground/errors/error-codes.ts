/*
 * Turns numeric error codes into names and texts, and builds from them the exception for a file
 * request that got a wrong answer. The table feeds everything else: its keys form the name type,
 * the lookup searches its numbers, and the exception reads its text from the entry found. An
 * unlisted code gets the custom entry instead of failing.
 */
import { EngineException } from './exceptions';

/** Code and text; `ERR_CUSTOM` stands for every code that is not listed. */
export const ErrorCode = {
  ERR_SUCCESS: [0, 'The operation has completed successfully.'],
  ERR_EMPTY: [1, 'The operation has completed successfully. However nothing has been done'],
  ERR_ERROR: [2, 'General error'],
  ERR_NETWORK: [3, 'Network error'],
  ERR_EXTERNAL: [4, 'External error in one of the components'],
  ERR_ERROR_PARAM: [5, 'Invalid parameter'],
  ERR_MANDATORY_FIELD: [6, 'Mandatory field is missing'],
  ERR_NOT_READY: [7, 'The component is not ready'],
  ERR_NOT_INITIALIZED: [8, 'The component is not initialized'],
  ERR_ACCESS_DENIED: [9, 'Access to the component or the operation is denied'],
  ERR_DISK_NO_FILE: [10, 'The requested file is missing'],
  ERR_DISK_GENERAL: [11, 'General disk error'],
  ERR_DISK_READ: [12, 'Disk read error'],
  ERR_DISK_WRITE: [13, 'Disk write error'],
  ERR_MEMORY: [14, 'Memory error'],
  ERR_LIMITS: [15, 'Limits are reached'],
  ERR_DUPLICATE: [16, 'Duplicate record found'],
  ERR_NOT_FOUND: [17, 'Record not found'],
  ERR_NOT_IMPLEMENTED: [18, 'The requested operation is not implemented '],
  ERR_TIMEOUT: [19, 'The timeout on operation'],
  ERR_BAD_FORMAT: [20, 'Data format is wrong'],
  ERR_BUSY: [21, 'The component is busy'],
  ERR_SECURITY: [22, 'Security violation'],
  ERR_QUOTA_EXCEEDED: [23, 'The assigned quota has been exceeded'],
  ERR_IN_USE: [24, 'The resource is in use'],
  ERR_BAD_VERSION: [25, 'Bad version'],
  ERR_TOO_MANY_REQUESTS: [26, 'Too many requests'],
  ERR_WRONG_SESSION: [
    27,
    'Cannot execute in the session. Some commands can only run under the system session, some - only inside an allocated sessions',
  ],
  ERR_CUSTOM: [100000, 'Custom error code'],
} as const;

export type ErrorCodeName = keyof typeof ErrorCode;

/**
 * Searches the table by number: 3 gives ERR_NETWORK, while 404 matches no entry and gives
 * ERR_CUSTOM, so the result can serve as a key of the table without a check.
 */
export function errorCodeName(code: number): ErrorCodeName {
  const names = Object.keys(ErrorCode) as ErrorCodeName[];
  return names.find((name) => ErrorCode[name][0] === code) ?? 'ERR_CUSTOM';
}

/** A file was answered with something other than the file. */
export class WrongResponseException extends EngineException {
  override readonly kind = 'com.ombrix.client.sdk.exceptions.WrongResponseException';

  constructor(
    readonly code: number,
    readonly detail?: string,
  ) {
    // The field keeps the code as passed, even where the text is the custom one: 404 with the
    // detail "a.js" reads "Wrong response: Custom error code [a.js]".
    const [, text] = ErrorCode[errorCodeName(code)];
    super(`Wrong response: ${text}${detail === undefined ? '' : ` [${detail}]`}`);
  }
}
