import type { NegotiationResult } from '../../platform/native/nativeResults';
import type { TransferFailureReason } from './failureReasons';

/** Waits for a response of the phone or the watch, with a timeout. */
export type AwaitResponse = <Result>(responsePromise: Promise<Result>) => Promise<Result>;

/** The steps to send one type of file to a watch. */
export interface TransferJob {
  readonly mac: string;
  /** Prepares the file, e.g. downloads it. The watch isn't needed for this. */
  prepare?(): Promise<unknown>;
  /**
   * Asks the watch whether it is ready. If that takes several requests, pass each of them to `awaitResponse`, so that
   * each one has its own timeout.
   */
  negotiate(awaitResponse: AwaitResponse): Promise<NegotiationResult>;
  /** Starts sending the file. The promise may resolve only when the watch has received everything. */
  start(awaitResponse: AwaitResponse): Promise<unknown>;
  /** The event that reports the progress and the end of the transfer. */
  readonly progressEvent: 'DialEvent' | 'UpdateEvent';
  /**
   * Whether to start even if the watch has reported that it isn't ready. If it can't receive the file, it rejects it.
   */
  readonly startsEvenIfBusy?: boolean;
}

/** Thrown by a step of a job to give the reason for a failure. Any other error counts as "rejected". */
export class TransferFailure extends Error {
  constructor(readonly reason: TransferFailureReason) {
    super(reason);
  }
}

/** Waits for a step. If it fails, throws a `TransferFailure` with the given reason. */
export async function withFailureReason<Result>(
  reason: TransferFailureReason,
  stepPromise: Promise<Result>,
): Promise<Result> {
  try {
    return await stepPromise;
  } catch (error) {
    throw error instanceof TransferFailure ? error : new TransferFailure(reason);
  }
}
