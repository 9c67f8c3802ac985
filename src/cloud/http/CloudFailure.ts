import type { CloudResponse } from './types';

export interface ErrorResponse extends Partial<CloudResponse> {
  message: string;
  /** Extra information in some responses, e.g. until when the account is locked. */
  msg?: number | string;
}

/**
 * An error response, or a request without a usable response. In the second case there is no `code`. `message` is a text
 * for the user, and `response` the complete response.
 */
export class CloudFailure extends Error {
  override readonly name = 'CloudFailure';
  readonly code?: number | string;

  constructor(readonly response: ErrorResponse) {
    super(response.message);
    this.code = response.code;
  }

  /** The text for the log. It contains the code because `message` depends on the language. */
  override toString(): string {
    const title = this.code === undefined ? this.name : `${this.name} ${this.code}`;
    return `${title}: ${this.message}`;
  }
}

/** Returns the code of an error response, or undefined for any other error. */
export function getErrorCode(error: unknown): CloudFailure['code'] {
  return error instanceof CloudFailure ? error.code : undefined;
}
