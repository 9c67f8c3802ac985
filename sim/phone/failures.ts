import type { NativeFailure } from '../../src/platform/native/nativeResults';

/** How a native operation says no. */
export class OperationFailure extends Error implements NativeFailure {
  constructor(
    readonly code: string,
    message: string,
  ) {
    super(message);
  }
}

/** Codes of failed watch commands. */
export const CommandFailureCode = { onCall: '1', batteryLow: '2', wrongLength: '3', other: '10' } as const;

/** Codes of failed bindings and connections. */
export const ConnectionFailureCode = {
  other: '0',
  unreachable: '1',
  bluetoothOff: '3',
  pairingRemoved: '5',
} as const;

/** How the panel can let an operation fail; without a code it never answers. */
export const FAILURE_MODES = {
  'with an error': CommandFailureCode.other,
  'for a call': CommandFailureCode.onCall,
  'for the battery': CommandFailureCode.batteryLow,
  'for its length': CommandFailureCode.wrongLength,
  'without an answer': undefined,
} as const;
export type FailureMode = keyof typeof FAILURE_MODES;

/** A record as JSON text; what the watch could not read is refused. */
export function requireJson(text: string): string {
  try {
    JSON.parse(text);
    return text;
  } catch {
    throw new OperationFailure(CommandFailureCode.wrongLength, 'The watch cannot read this');
  }
}

export function notConnectedFailure(): OperationFailure {
  return new OperationFailure(CommandFailureCode.other, 'The watch is not connected');
}

export function unknownCommandFailure(): OperationFailure {
  return new OperationFailure(CommandFailureCode.other, 'This model has no such command');
}

export function unreachableFailure(): OperationFailure {
  return new OperationFailure(ConnectionFailureCode.unreachable, 'The watch does not answer');
}

export function bluetoothOffFailure(): OperationFailure {
  return new OperationFailure(ConnectionFailureCode.bluetoothOff, 'Bluetooth is off');
}
