/** The format of all responses, including errors. */
export interface ResponseBody {
  code: number;
  message: string;
  data?: unknown;
  /** Time at which a locked account is unlocked, in milliseconds. */
  msg?: number;
}

export const ResponseCode = {
  success: 2000,
  invalidSession: 401,
  unknownAccount: 1000,
  emailTaken: 1002,
  wrongPassword: 1003,
  refreshRejected: 1005,
  wrongVerificationCode: 1007,
  notPermitted: 1012,
  accountLocked: 1014,
  accountLockedForGood: 1015,
  codeExpired: 1016,
  codeRequestedTooSoon: 1018,
  serverError: 2001,
  invalidParameter: 2002,
  authenticationExpired: 2003,
  watchHasOtherOwner: 3003,
} as const;

/**
 * Thrown to give up on a request. It carries the code and message that toResponse puts into the
 * body.
 */
export class RequestFailure extends Error {
  constructor(
    readonly code: number,
    message: string,
    readonly lockedUntil?: number,
  ) {
    super(message);
  }

  toResponse(): ResponseBody {
    const response: ResponseBody = { code: this.code, message: this.message };
    // The key msg is present only if a time was given, so other failures don't show an unlock
    // time. Comparing with undefined also keeps a time of 0.
    return this.lockedUntil === undefined ? response : { ...response, msg: this.lockedUntil };
  }
}

/**
 * Without an argument, data is undefined and JSON leaves the key out, so the body holds just code
 * and message.
 */
export function successResponse(data?: unknown): ResponseBody {
  return { code: ResponseCode.success, message: 'success', data };
}

export function invalidParameterFailure(name: string): RequestFailure {
  return new RequestFailure(ResponseCode.invalidParameter, `invalid or missing parameter: ${name}`);
}
