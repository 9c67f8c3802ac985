/** The form in which the cloud answers: always with this envelope, refusals too. */
export interface Envelope {
  code: number;
  message: string;
  data?: unknown;
  /** Until when the account is locked, in milliseconds. */
  msg?: number;
}

export const Code = {
  success: 2000,
  sessionMissing: 401,
  unknownAccount: 1000,
  emailTaken: 1002,
  wrongPassword: 1003,
  refreshRefused: 1005,
  wrongCode: 1007,
  notPermitted: 1012,
  accountLocked: 1014,
  accountLockedForGood: 1015,
  codeExpired: 1016,
  codeTooSoon: 1018,
  serverError: 2001,
  wrongParameter: 2002,
  authenticationExpired: 2003,
  watchOfAnother: 3003,
} as const;

/**
 * It is an error so that a check can throw it from any depth, as the gate does. `envelope` turns
 * it into the answer.
 */
export class Refusal extends Error {
  constructor(
    readonly code: number,
    message: string,
    readonly lockedUntil?: number,
  ) {
    super(message);
  }

  envelope(): Envelope {
    const envelope: Envelope = { code: this.code, message: this.message };
    // Compared with undefined, so that a time of 0 would still be sent.
    return this.lockedUntil === undefined ? envelope : { ...envelope, msg: this.lockedUntil };
  }
}

/**
 * Without data, the key disappears when the envelope is written as JSON.
 */
export function success(data?: unknown): Envelope {
  return { code: Code.success, message: 'success', data };
}

/**
 * Only creates the refusal. The caller has to throw it.
 */
export function wrongParameter(name: string): Refusal {
  return new Refusal(Code.wrongParameter, `wrong or missing: ${name}`);
}
