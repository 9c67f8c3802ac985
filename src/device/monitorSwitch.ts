import { fromPlatformForm } from '../platform/native/conventions';
import { Iot } from '../platform/native/Iot';
import { HealthFuctionType } from './enumerations';

/** By which the watch marks its answer. */
const IDS: Readonly<Record<string, string>> = {
  [HealthFuctionType.heart_rate_detect]: '01',
  [HealthFuctionType.oxygen_detect]: '02',
  [HealthFuctionType.pressure_detect]: '04',
};

/** Whether the watch measures this all day; undefined when it answers something else. */
export async function readMonitorSwitch(key: string): Promise<boolean | undefined> {
  const [id, state] = fromPlatformForm(await Iot.devicesManager.getParamSetting(key)) ?? [];
  return id === IDS[key] ? Number(state) === 1 : undefined;
}
