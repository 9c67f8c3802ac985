import type { ScreenNavigation } from '../../app/navigation/types';
import type { LoginInfo } from '../../cloud/loginInfo';
import { checkWatchConnection } from '../../device/checkWatchConnection';
import { HealthFuctionType, HealthMonitorType } from '../../device/enumerations';
import { readMonitoringSwitch } from '../../device/readMonitoringSwitch';
import { reminderNames, reminderTypes } from '../../device/reminders';
import { Strings } from '../../i18n/lookup';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { Iot } from '../../platform/native/Iot';
import { parseMaybeJson } from '../../platform/native/nativeResults';
import { ScreenModel } from '../../platform/ScreenModel';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';

export interface HealthKeepMonitorParams {
  mac: string;
  pid: string;
  loginInfo?: LoginInfo;
}

declare module '../../app/navigation/types' {
  interface Routes {
    healthKeepMonitor: HealthKeepMonitorParams;
  }
}

const { heartRate, bloodOxygen, preessureDetection } = HealthMonitorType;

/** The settings on this screen, in the order of the rows, with the watch's names for them. */
const MONITOR_SETTINGS = [
  { type: heartRate, key: HealthFuctionType.heart_rate_detect },
  { type: bloodOxygen, key: HealthFuctionType.oxygen_detect },
  { type: preessureDetection, key: HealthFuctionType.pressure_detect },
  ...reminderNames.map((key) => ({ type: reminderTypes[key].monitorType, key })),
];

const REQUEST_INTERVAL_MS = 50;

const log = (message: string) => ConsoleLog._onConsoleLog('HealthKeepMonitorScreen', message);

const measurementRoutes = {
  [heartRate]: 'heartRateKeepMonitor',
  [bloodOxygen]: 'bloodOxyKeepMonitor',
  [preessureDetection]: 'autoPressureDetection',
} as const;

const isMeasurementType = (type: HealthMonitorType): type is keyof typeof measurementRoutes =>
  type in measurementRoutes;

interface HealthKeepMonitorState {
  /** Whether each measurement or reminder is on. Undefined until the watch has responded, or if it doesn't. */
  isOpen: Readonly<Partial<Record<HealthMonitorType, boolean>>>;
}

/** Lists the measurements and reminders that the watch runs all day. */
export class HealthKeepMonitorScreen extends ScreenModel<HealthKeepMonitorState> {
  /** The reminders that pause at noon. */
  private readonly typesWithNoonBreak = new Set<HealthMonitorType>();

  constructor(private readonly navigation: ScreenNavigation<HealthKeepMonitorParams>) {
    super({ isOpen: {} });
  }

  override onMount(): void {
    for (const name of reminderNames) reminderTypes[name].loadSetting();
    void this.readSettings();
  }

  /**
   * Reads the settings one after the other. The row of a setting that can't be read stays empty. Stops if a response
   * belongs to another request.
   */
  private async readSettings(): Promise<void> {
    if (!(await checkWatchConnection())) return;
    for (const { type, key } of MONITOR_SETTINGS) {
      const isReminder = !isMeasurementType(type);
      if (isReminder && !(await checkWatchConnection(this.navigation.params.mac))) return;
      try {
        const isOpenPromise = isReminder ? this.readReminder(type, key) : readMonitoringSwitch(key, log);
        const isOpen = await withTimeout(DEFAULT_TIMEOUT_MS, isOpenPromise);
        if (isOpen === undefined) return;
        this.detectionCallback(isOpen, type);
      } catch {
        log(`${key} could not be read`);
      }
      await new Promise<void>((resolve) => this.runAfter(REQUEST_INTERVAL_MS, resolve));
    }
  }

  /** Returns whether a reminder is on, and stores whether it pauses at noon. Fails if the response is empty. */
  private async readReminder(type: HealthMonitorType, key: string): Promise<boolean | undefined> {
    const response = parseMaybeJson(await Iot.devicesManager.getParamSetting(key));
    if (!response?.length) throw new Error('The response is empty.');
    if (Number(response[2])) this.typesWithNoonBreak.add(type);
    return { '00': false, '01': true }[response[0] ?? ''];
  }

  /** The screens behind the rows call this after each change. */
  readonly detectionCallback = (isOpen: boolean, type: HealthMonitorType): void =>
    this.setState({ isOpen: { ...this.state.isOpen, [type]: isOpen } });

  openSettingScreen = (type: HealthMonitorType): void => {
    const { detectionCallback, navigation } = this;
    const { mac, pid, loginInfo } = navigation.params;
    const isOpen = this.state.isOpen[type];
    if (isMeasurementType(type)) {
      navigation.navigate(measurementRoutes[type], { detectionCallback, mac, isOpen });
      return;
    }
    const reminderName = reminderNames.find((name) => reminderTypes[name].monitorType === type);
    if (!reminderName) return;
    navigation.navigate('sedentaryScreen', {
      detectionCallback,
      mac,
      pid,
      userId: String(loginInfo?.userVO.userId ?? ''),
      type: reminderName,
      toggle: isOpen ?? false,
      title: Strings(reminderTypes[reminderName].titleKey),
      noonBreakValue: this.typesWithNoonBreak.has(type),
    });
  };
}
