import type { NativeFailure } from '../../src/platform/native/nativeResults';

/** How a native operation says no. */
export class Refusal extends Error implements NativeFailure {
  constructor(
    readonly code: string,
    message: string,
  ) {
    super(message);
  }
}

/** Codes of failed watch commands. */
export const CommandFailure = { onCall: '1', batteryLow: '2', wrongLength: '3', other: '10' } as const;

/** Codes of failed bindings and connections. */
export const LinkFailure = { other: '0', unreachable: '1', bluetoothOff: '3', pairingRemoved: '5' } as const;

/** How the panel can let an operation fail; without a code it never answers. */
export const FAILING = {
  'with an error': CommandFailure.other,
  'for a call': CommandFailure.onCall,
  'for the battery': CommandFailure.batteryLow,
  'for its length': CommandFailure.wrongLength,
  'without an answer': undefined,
} as const;
export type Failing = keyof typeof FAILING;

/** A record as JSON text; what the watch could not read is refused. */
export function readable(text: string): string {
  try {
    JSON.parse(text);
    return text;
  } catch {
    throw new Refusal(CommandFailure.wrongLength, 'The watch cannot read this');
  }
}

export function notConnected(): Refusal {
  return new Refusal(CommandFailure.other, 'The watch is not connected');
}

export function unknownToModel(): Refusal {
  return new Refusal(CommandFailure.other, 'This model has no such command');
}

export function unreachable(): Refusal {
  return new Refusal(LinkFailure.unreachable, 'The watch does not answer');
}

export function bluetoothOff(): Refusal {
  return new Refusal(LinkFailure.bluetoothOff, 'Bluetooth is off');
}
