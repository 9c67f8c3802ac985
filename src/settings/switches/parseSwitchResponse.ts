import { type MaybeJson, parseMaybeJson } from '../../platform/native/nativeResults';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';

/**
 * Returns whether a setting of the watch is on. A setting without a value is off. Throws an error if the watch doesn't
 * respond or sends an unknown value, because the screen would otherwise write a wrong value to the watch. With
 * `treatsUnknownAsOff`, unknown values mean "off".
 */
export async function parseSwitchResponse(
  responsePromise: Promise<MaybeJson<string[]> | null | undefined>,
  treatsUnknownAsOff = false,
): Promise<boolean> {
  const [value] = parseMaybeJson((await withTimeout(DEFAULT_TIMEOUT_MS, responsePromise)) ?? null) ?? ['00'];
  if (value === '01') return true;
  if (value === '00' || (value !== undefined && treatsUnknownAsOff)) return false;
  throw new Error(`The watch returned an unknown value: "${value}".`);
}
