import { type MaybeJson, parseMaybeJson } from '../../platform/native/nativeResults';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';

/**
 * Whether a setting of the watch is on. One that the watch has never been given is off, as is any answer but "on" where
 * the watch has several words for it. Fails when the watch doesn't tell: a page that showed a guess would write it there.
 */
export async function parseSwitchResponse(
  response: Promise<MaybeJson<string[]> | null | undefined>,
  treatsUnknownAsOff = false,
): Promise<boolean> {
  const [value] = parseMaybeJson((await withTimeout(DEFAULT_TIMEOUT_MS, response)) ?? null) ?? ['00'];
  if (value === '01') return true;
  if (value === '00' || (value !== undefined && treatsUnknownAsOff)) return false;
  throw new Error(`The watch says "${value}".`);
}
