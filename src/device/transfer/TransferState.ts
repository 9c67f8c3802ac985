import type { TransferProblem } from './problems';

export type TransferEnd = 'sent' | 'stopped' | TransferProblem;

export interface TransferState {
  /**
   * In "waiting" the watch has not answered for long: the user may do something else, but the transfer
   * begins as soon as the watch is ready.
   */
  phase: 'idle' | 'preparing' | 'negotiating' | 'waiting' | 'starting' | 'sending';
  /** Percent. */
  progress: number;
}

export const NO_TRANSFER: TransferState = { phase: 'idle', progress: 0 };

/** Whether the user has to wait without seeing any progress. */
export function isBusy({ phase }: TransferState): boolean {
  return phase === 'preparing' || phase === 'negotiating' || phase === 'starting';
}
