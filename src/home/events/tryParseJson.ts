/** Undefined for a text that is no JSON: an event that cannot be read is dropped. */
export function tryParseJson<Value>(text: string): Value | undefined {
  try {
    return JSON.parse(text) as Value;
  } catch {
    return undefined;
  }
}
