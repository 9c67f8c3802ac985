import type { ScreenNavigation } from '../app/navigation/types';
import { toastShort } from '../app/widgets/toast';
import { checkWatchConnection } from '../device/checkWatchConnection';
import { HealthFuctionType } from '../device/enumerations';
import { Strings } from '../i18n/lookup';
import { Iot } from '../platform/native/Iot';
import { parseMaybeJson } from '../platform/native/nativeResults';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../platform/withTimeout';

interface MonitoringSetting {
  type: string;
  /** Code that marks the watch's response for this setting. */
  code: string;
  /** Converts the watch's response to on or off. Returns undefined if it's invalid. Then the screen isn't opened. */
  parseState: (state?: string) => boolean | undefined;
  route: 'heartRateKeepMonitor' | 'bloodOxyKeepMonitor' | 'autoPressureDetection';
}

const parseOnOff = (state?: string) => (state === '00' || state === '01' ? state === '01' : undefined);

const monitoringSettings: Readonly<Record<'heartRate' | 'bloodOxygen' | 'stress', MonitoringSetting>> = {
  heartRate: {
    type: HealthFuctionType.heart_rate_detect,
    code: '01',
    parseState: parseOnOff,
    route: 'heartRateKeepMonitor',
  },
  bloodOxygen: {
    type: HealthFuctionType.oxygen_detect,
    code: '02',
    parseState: parseOnOff,
    route: 'bloodOxyKeepMonitor',
  },
  stress: {
    type: HealthFuctionType.pressure_detect,
    code: '04',
    parseState: (state) => state === '01',
    route: 'autoPressureDetection',
  },
};

/** Reads the current setting from the watch, and opens the screen that turns continuous monitoring on or off. */
export async function openMonitoringScreen(
  navigation: ScreenNavigation,
  measurement: keyof typeof monitoringSettings,
): Promise<void> {
  if (!(await checkWatchConnection('', 'deviceNotConnectedTIp'))) return;
  const setting = monitoringSettings[measurement];
  // If `isOpen` is undefined, the screen reads the setting itself. If that fails, too, the screen shows an error.
  const paramsPromise = requestScreenParams(setting).catch(() => ({ isOpen: undefined }));
  try {
    const params = await withTimeout(DEFAULT_TIMEOUT_MS, paramsPromise);
    if (params) navigation.navigate(setting.route, params);
  } catch {
    toastShort(Strings('sync_alarm_fail'));
  }
}

/** Returns undefined if the watch's response is invalid. */
async function requestScreenParams({ type, code, parseState }: MonitoringSetting) {
  const [responseCode, state] = parseMaybeJson(await Iot.devicesManager.getParamSetting(type)) ?? [];
  const isOpen = responseCode === code ? parseState(state) : undefined;
  return isOpen === undefined ? undefined : { isOpen };
}
