import type { TransferFailureReason } from './failureReasons';

export type TransferResult = 'sent' | 'stopped' | TransferFailureReason;

export interface TransferState {
  /**
   * In "waiting" the watch has not answered for long: the user may do something else, but the transfer
   * begins as soon as the watch is ready.
   */
  phase: 'idle' | 'preparing' | 'negotiating' | 'waiting' | 'starting' | 'sending';
  /** Percent. */
  progress: number;
}

export const IDLE_TRANSFER_STATE: TransferState = { phase: 'idle', progress: 0 };

/** Whether the user has to wait without seeing any progress. */
export function isPreparingTransfer({ phase }: TransferState): boolean {
  return phase === 'preparing' || phase === 'negotiating' || phase === 'starting';
}
