import type { NegotiationResult } from '../../platform/native/nativeResults';
import type { TransferFailureReason } from './failureReasons';

/** Waits for an answer of phone or watch, no longer than it may take. */
export type AwaitReply = <Reply>(request: Promise<Reply>) => Promise<Reply>;

/** What differs between the files that a watch takes. */
export interface TransferJob {
  readonly mac: string;
  /** Everything before the watch is asked, such as the download. */
  prepare?(): Promise<unknown>;
  /** A step with several questions puts each of them through `ask`. */
  negotiate(awaitReply: AwaitReply): Promise<NegotiationResult>;
  /** Hands the file over and gives the command. May resolve as late as the watch has it. */
  start(awaitReply: AwaitReply): Promise<unknown>;
  /** The event that tells of progress and end. */
  readonly progressEvent: 'DialEvent' | 'UpdateEvent';
  /** For files that the watch itself refuses when it isn't ready in the end. */
  readonly startsEvenIfBusy?: boolean;
}

/** A step of a job throws this to say what went wrong; any other error counts as "refused". */
export class TransferFailure extends Error {
  constructor(readonly reason: TransferFailureReason) {
    super(reason);
  }
}

/** Runs a step whose every failure means the same to the user. */
export async function withFailureReason<Result>(
  reason: TransferFailureReason,
  step: Promise<Result>,
): Promise<Result> {
  try {
    return await step;
  } catch (error) {
    throw error instanceof TransferFailure ? error : new TransferFailure(reason);
  }
}
