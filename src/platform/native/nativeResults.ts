/** A result that is JSON on Android, and the value itself on iOS. */
export type MaybeJson<Value> = string | Value;

export function parseMaybeJson<Value extends object | null>(result: MaybeJson<Value>): Value {
  return typeof result === 'string' ? (JSON.parse(result) as Value) : result;
}

/** The error with which native operations fail. */
export interface NativeFailure {
  code: string;
  message: string;
}

export function isNativeFailure(error: unknown): error is NativeFailure {
  return typeof (error as Partial<NativeFailure> | null | undefined)?.code === 'string';
}

/**
 * Whether the watch accepts a transfer: "1" yes, "10" busy, "11" wait for the event "NegotiationEnd", "12" battery too
 * low. A number means the same as its text.
 */
export type NegotiationResult = '1' | '10' | '11' | '12' | number;
