import type { CloudResponse } from './types';

export interface ErrorResponse extends Partial<CloudResponse> {
  message: string;
  /** What some replies say besides. */
  msg?: number | string;
}

/**
 * A refusal, or a request that got no usable answer: then there is no code. `message` is for the user, and `reply` the
 * whole answer.
 */
export class CloudFailure extends Error {
  override readonly name = 'CloudFailure';
  readonly code?: number | string;

  constructor(readonly reply: ErrorResponse) {
    super(reply.message);
    this.code = reply.code;
  }

  /** As the log tells it: a code means the same in every language. */
  override toString(): string {
    return `${this.name} ${this.code ?? 'without a code'}: ${this.message}`;
  }
}

/** The cloud's reason, if it has given one. */
export function getErrorCode(error: unknown): CloudFailure['code'] {
  return error instanceof CloudFailure ? error.code : undefined;
}
