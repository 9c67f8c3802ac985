import type { NativeFailure } from '../../src/platform/native/conventions';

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

export function notConnected(): Refusal {
  return new Refusal(CommandFailure.other, 'The watch is not connected');
}

export function unreachable(): Refusal {
  return new Refusal(LinkFailure.unreachable, 'The watch does not answer');
}

export function bluetoothOff(): Refusal {
  return new Refusal(LinkFailure.bluetoothOff, 'Bluetooth is off');
}
