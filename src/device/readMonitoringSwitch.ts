import { Iot } from '../platform/native/Iot';
import { parseMaybeJson } from '../platform/native/nativeResults';
import { HealthFuctionType } from './enumerations';

/** The ID with which the watch marks the response for each key. */
const RESPONSE_IDS: Readonly<Record<string, string>> = {
  [HealthFuctionType.heart_rate_detect]: '01',
  [HealthFuctionType.oxygen_detect]: '02',
  [HealthFuctionType.pressure_detect]: '04',
};

/**
 * Returns whether all-day monitoring is on. Returns undefined if the response is for something else, and fails if it's
 * empty.
 */
export async function readMonitoringSwitch(
  key: string,
  log: (message: string) => void = () => {},
): Promise<boolean | undefined> {
  const response = parseMaybeJson(await Iot.devicesManager.getParamSetting(key));
  if (!response?.length) throw new Error('The response is empty.');
  const [id, state] = response;
  const isOn = id === RESPONSE_IDS[key] ? Number(state) === 1 : undefined;
  log(`response for ${key}: ${response}, on: ${isOn}`);
  return isOn;
}
