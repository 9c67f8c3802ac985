import type { DialEvent, UpdateEvent } from '../../platform/eventPayloads';
import type { TransferResult } from './TransferState';

/** The progress or the result that an event reports. */
export interface TransferEvent {
  /** In percent. */
  progress?: number;
  result?: TransferResult;
}

/** All other values are ignored, and the transfer continues. */
const RESULTS_BY_STATUS: Record<number, TransferResult | undefined> = {
  1: 'sent',
  2: 'failed',
  10: 'failed',
};

export function parseDialEvent({ type, progress, totalLen = 0, status = 0 }: DialEvent): TransferEvent {
  if (type === 'dialed') return { result: RESULTS_BY_STATUS[status] };
  return totalLen > 0 ? { progress } : {};
}

export function parseUpdateEvent({ category, progress, status = 0 }: UpdateEvent): TransferEvent {
  if (category === 'updated') return { result: RESULTS_BY_STATUS[status] };
  if (category === 'disblueconnect') return { result: 'connectionLost' };
  return category === 'updating' ? { progress } : {};
}
