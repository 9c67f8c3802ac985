import type { ScreenNavigation } from '../app/navigation/types';
import { checkWatchConnection } from '../device/checkWatchConnection';
import { HealthFuctionType } from '../device/enumerations';
import { Iot } from '../platform/native/Iot';
import { parseMaybeJson } from '../platform/native/nativeResults';

interface Monitor {
  type: string;
  /** By which the watch marks its answer. */
  code: string;
  /** What a state of the watch means. The page stays closed for one that means nothing. */
  isOpen: (state?: string) => boolean | undefined;
  route: 'heartRateKeepMonitor' | 'bloodOxyKeepMonitor' | 'autoPressureDetection';
}

const onOrOff = (state?: string) => (state === '00' || state === '01' ? state === '01' : undefined);

const monitors: Readonly<Record<'heartRate' | 'bloodOxygen' | 'stress', Monitor>> = {
  heartRate: {
    type: HealthFuctionType.heart_rate_detect,
    code: '01',
    isOpen: onOrOff,
    route: 'heartRateKeepMonitor',
  },
  bloodOxygen: {
    type: HealthFuctionType.oxygen_detect,
    code: '02',
    isOpen: onOrOff,
    route: 'bloodOxyKeepMonitor',
  },
  stress: {
    type: HealthFuctionType.pressure_detect,
    code: '04',
    isOpen: (state) => state === '01',
    route: 'autoPressureDetection',
  },
};

/** Opens the page on which the watch is told to measure by itself. */
export async function openMonitoring(
  navigation: ScreenNavigation,
  kind: keyof typeof monitors,
): Promise<void> {
  if (!(await checkWatchConnection('', 'deviceNotConnectedTIp'))) return;
  const monitor = monitors[kind];
  const isOpen = await readState(monitor);
  if (isOpen !== undefined) navigation.navigate(monitor.route, { isOpen });
}

async function readState({ type, code, isOpen }: Monitor): Promise<boolean | undefined> {
  try {
    const [kind, state] = parseMaybeJson(await Iot.devicesManager.getParamSetting(type)) ?? [];
    return kind === code ? isOpen(state) : undefined;
  } catch {
    return false;
  }
}
