import type { DialEvent, UpdateEvent } from '../../platform/eventPayloads';
import type { TransferEnd } from './TransferState';

/** What an event says of a running transfer. */
export interface TransferReport {
  /** Percent. */
  progress?: number;
  end?: TransferEnd;
}

/** Other values mean nothing: the transfer goes on. */
const ENDS: Record<number, TransferEnd | undefined> = { 1: 'sent', 2: 'failed', 10: 'failed' };

export function readDialEvent({ type, progress, totalLen = 0, status = 0 }: DialEvent): TransferReport {
  if (type === 'dialed') return { end: ENDS[status] };
  return totalLen > 0 ? { progress } : {};
}

export function readUpdateEvent({ category, progress, status = 0 }: UpdateEvent): TransferReport {
  if (category === 'updated') return { end: ENDS[status] };
  if (category === 'disblueconnect') return { end: 'linkLost' };
  return category === 'updating' ? { progress } : {};
}
