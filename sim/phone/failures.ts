import type { NativeFailure } from '../../src/platform/native/nativeResults';

/** The error that a native operation fails with. */
export class OperationFailure extends Error implements NativeFailure {
  constructor(
    readonly code: string,
    message: string,
  ) {
    super(message);
  }
}

/** Error codes of watch commands. */
export const CommandFailureCode = { onCall: '1', batteryLow: '2', wrongLength: '3', other: '10' } as const;

/** Error codes of adding and connecting a watch. */
export const ConnectionFailureCode = {
  other: '0',
  unreachable: '1',
  bluetoothOff: '3',
  pairingRemoved: '5',
} as const;

/** How an operation can fail, with the labels of the panel. Without a code, the operation never ends. */
export const FAILURE_CODES_BY_MODE = {
  error: CommandFailureCode.other,
  'call in progress': CommandFailureCode.onCall,
  'battery too low': CommandFailureCode.batteryLow,
  'wrong length': CommandFailureCode.wrongLength,
  'no response': undefined,
} as const;
export type FailureMode = keyof typeof FAILURE_CODES_BY_MODE;

/** Returns the text, or fails if it isn't valid JSON. */
export function validateJson(text: string): string {
  try {
    JSON.parse(text);
    return text;
  } catch {
    throw new OperationFailure(CommandFailureCode.wrongLength, 'The watch needs valid JSON');
  }
}

export function createNotConnectedFailure(): OperationFailure {
  return new OperationFailure(CommandFailureCode.other, 'The watch is not connected');
}

export function createUnsupportedCommandFailure(): OperationFailure {
  return new OperationFailure(CommandFailureCode.other, 'This watch model does not support the command');
}

export function createUnreachableFailure(): OperationFailure {
  return new OperationFailure(ConnectionFailureCode.unreachable, 'The watch does not respond');
}

export function createBluetoothOffFailure(): OperationFailure {
  return new OperationFailure(ConnectionFailureCode.bluetoothOff, 'Bluetooth is off');
}
