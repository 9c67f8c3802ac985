import type { TransferFailureReason } from './failureReasons';

export type TransferResult = 'sent' | 'stopped' | TransferFailureReason;

export interface TransferState {
  /**
   * "waiting" means that the watch hasn't been ready for some time. The user can do something else, but the transfer
   * starts as soon as the watch is ready.
   */
  phase: 'idle' | 'preparing' | 'negotiating' | 'waiting' | 'starting' | 'sending';
  /** In percent. */
  progress: number;
}

export const IDLE_TRANSFER_STATE: TransferState = { phase: 'idle', progress: 0 };

/** Whether the user has to wait, but there is no progress to show yet. */
export function isPreparingTransfer({ phase }: TransferState): boolean {
  return phase === 'preparing' || phase === 'negotiating' || phase === 'starting';
}
