/** Returns undefined if the text isn't valid JSON. Events that can't be read are ignored. */
export function tryParseJson<Value>(text: string): Value | undefined {
  try {
    return JSON.parse(text) as Value;
  } catch {
    return undefined;
  }
}
