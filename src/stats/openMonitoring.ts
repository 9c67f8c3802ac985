import type { ScreenNavigation } from '../app/navigation/types';
import type { LoginInfo } from '../cloud/loginInfo';
import { HealthFuctionType } from '../device/enumerations';
import { isWatchThere } from '../device/isWatchThere';
import { Strings } from '../i18n/lookup';
import { fromPlatformForm } from '../platform/native/conventions';
import { Iot } from '../platform/native/Iot';

interface MonitoringParams {
  loginInfo?: LoginInfo;
  type: string;
  /** Whether the watch measures by itself. */
  isOpen: boolean;
}

interface Monitor {
  type: string;
  /** By which the watch marks its answer. */
  code: string;
  /** What a state of the watch means. The page stays closed for one that means nothing. */
  isOpen: (state?: string) => boolean | undefined;
  open: (navigation: ScreenNavigation, params: MonitoringParams) => void;
}

const onOrOff = (state?: string) => (state === '00' || state === '01' ? state === '01' : undefined);

const monitors: Readonly<Record<'heartRate' | 'bloodOxygen' | 'stress', Monitor>> = {
  heartRate: {
    type: HealthFuctionType.heart_rate_detect,
    code: '01',
    isOpen: onOrOff,
    open: (navigation, params) =>
      navigation.navigate('heartRateKeepMonitor', { title: Strings('heart_rate_set'), ...params }),
  },
  bloodOxygen: {
    type: HealthFuctionType.oxygen_detect,
    code: '02',
    isOpen: onOrOff,
    open: (navigation, params) => navigation.navigate('bloodOxyKeepMonitor', params),
  },
  stress: {
    type: HealthFuctionType.pressure_detect,
    code: '04',
    isOpen: (state) => state === '01',
    open: (navigation, params) => navigation.navigate('autoPressureDetection', params),
  },
};

/** Opens the page on which the watch is told to measure by itself. */
export async function openMonitoring(
  navigation: ScreenNavigation<{ loginInfo?: LoginInfo }>,
  kind: keyof typeof monitors,
): Promise<void> {
  if (!(await isWatchThere('', 'deviceNotConnectedTIp'))) return;
  const monitor = monitors[kind];
  const isOpen = await readState(monitor);
  if (isOpen === undefined) return;
  monitor.open(navigation, { loginInfo: navigation.getParam('loginInfo'), type: monitor.type, isOpen });
}

async function readState({ type, code, isOpen }: Monitor): Promise<boolean | undefined> {
  try {
    const [kind, state] = fromPlatformForm(await Iot.devicesManager.getParamSetting(type)) ?? [];
    return kind === code ? isOpen(state) : undefined;
  } catch {
    return false;
  }
}
