/** An answer that Android gives as JSON text and iOS as the value itself. */
export type MaybeJson<Value> = string | Value;

export function parseMaybeJson<Value extends object | null>(result: MaybeJson<Value>): Value {
  return typeof result === 'string' ? (JSON.parse(result) as Value) : result;
}

/** What a native operation rejects with. */
export interface NativeFailure {
  code: string;
  message: string;
}

export function isNativeFailure(error: unknown): error is NativeFailure {
  return typeof (error as Partial<NativeFailure> | null | undefined)?.code === 'string';
}

/**
 * Whether a transfer may start: "1" go on, "10" busy, "11" wait for "NegotiationEnd", "12" battery too low. A number
 * counts as its decimal text.
 */
export type NegotiationResult = '1' | '10' | '11' | '12' | number;
