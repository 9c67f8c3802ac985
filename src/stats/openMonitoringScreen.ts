import type { ScreenNavigation } from '../app/navigation/types';
import { checkWatchConnection } from '../device/checkWatchConnection';
import { HealthFuctionType } from '../device/enumerations';
import { Iot } from '../platform/native/Iot';
import { parseMaybeJson } from '../platform/native/nativeResults';

interface MonitoringSetting {
  type: string;
  /** By which the watch marks its answer. */
  code: string;
  /** What a state of the watch means. The page stays closed for one that means nothing. */
  parseIsOn: (state?: string) => boolean | undefined;
  route: 'heartRateKeepMonitor' | 'bloodOxyKeepMonitor' | 'autoPressureDetection';
}

const parseOnOff = (state?: string) => (state === '00' || state === '01' ? state === '01' : undefined);

const monitoringSettings: Readonly<Record<'heartRate' | 'bloodOxygen' | 'stress', MonitoringSetting>> = {
  heartRate: {
    type: HealthFuctionType.heart_rate_detect,
    code: '01',
    parseIsOn: parseOnOff,
    route: 'heartRateKeepMonitor',
  },
  bloodOxygen: {
    type: HealthFuctionType.oxygen_detect,
    code: '02',
    parseIsOn: parseOnOff,
    route: 'bloodOxyKeepMonitor',
  },
  stress: {
    type: HealthFuctionType.pressure_detect,
    code: '04',
    parseIsOn: (state) => state === '01',
    route: 'autoPressureDetection',
  },
};

/** Opens the page on which the watch is told to measure by itself. */
export async function openMonitoringScreen(
  navigation: ScreenNavigation,
  measurement: keyof typeof monitoringSettings,
): Promise<void> {
  if (!(await checkWatchConnection('', 'deviceNotConnectedTIp'))) return;
  const setting = monitoringSettings[measurement];
  const isOpen = await requestIsOn(setting);
  if (isOpen !== undefined) navigation.navigate(setting.route, { isOpen });
}

async function requestIsOn({ type, code, parseIsOn }: MonitoringSetting): Promise<boolean | undefined> {
  try {
    const [responseCode, state] = parseMaybeJson(await Iot.devicesManager.getParamSetting(type)) ?? [];
    return responseCode === code ? parseIsOn(state) : undefined;
  } catch {
    return false;
  }
}
