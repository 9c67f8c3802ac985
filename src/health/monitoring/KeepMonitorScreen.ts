import type { ScreenNavigation } from '../../app/navigation/types';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { toastShort } from '../../app/widgets/toast';
import { HealthFuctionType, HealthMonitorType } from '../../device/enumerations';
import { readMonitorSwitch } from '../../device/monitorSwitch';
import { WatchSetting } from '../../device/WatchSetting';
import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { Iot } from '../../platform/native/Iot';
import type { HealthKeepMonitorThresholds } from '../../platform/native/watchSettings';
import { ScreenModel } from '../../platform/ScreenModel';
import { type Alert, BLOOD_OXYGEN_ALERTS, HEART_RATE_ALERTS, readThresholds } from './thresholds';

export interface KeepMonitorParams {
  /** Without it, the connected watch's. */
  mac?: string;
  /** Without it the watch is asked. */
  isOpen: boolean | undefined;
  /** Hears of each change, and of the state in the end. */
  detectionCallback?: (isOpen: boolean, type: HealthMonitorType) => void;
}

declare module '../../app/navigation/types' {
  interface Routes {
    heartRateKeepMonitor: KeepMonitorParams;
    bloodOxyKeepMonitor: KeepMonitorParams;
    autoPressureDetection: KeepMonitorParams;
  }
}

export interface Monitor {
  type: HealthMonitorType;
  /** By which the watch knows it. */
  key: string;
  title: TranslationKey;
  detail: TranslationKey;
  alerts: readonly Alert[];
}

/** What the watch can measure by itself all day. */
export const MONITORS = {
  heartRate: {
    type: HealthMonitorType.heartRate,
    key: HealthFuctionType.heart_rate_detect,
    title: 'allday_heart_rate',
    detail: 'allday_heart_rate_detail',
    alerts: HEART_RATE_ALERTS,
  },
  bloodOxygen: {
    type: HealthMonitorType.bloodOxygen,
    key: HealthFuctionType.oxygen_detect,
    title: 'allday_blood_oxygen',
    detail: 'allday_blood_oxygen_detail',
    alerts: BLOOD_OXYGEN_ALERTS,
  },
  stress: {
    type: HealthMonitorType.preessureDetection,
    key: HealthFuctionType.pressure_detect,
    title: 'automatic_pressure_detection',
    detail: 'automatic_pressure_detection_detail',
    alerts: [],
  },
} as const satisfies Record<string, Monitor>;

interface KeepMonitorState {
  isOpen: boolean;
  /** None until the watch has told them. */
  thresholds?: HealthKeepMonitorThresholds;
  /** What the user has chosen, until the watch has taken or refused it. */
  choices: Partial<HealthKeepMonitorThresholds>;
  /** The alert whose value is being chosen. */
  chosen?: Alert;
}

/** Lets the watch measure all day, and says when it is to speak up. */
export class KeepMonitorScreen extends ScreenModel<KeepMonitorState> {
  private readonly power: WatchSetting<boolean>;
  private readonly thresholds: WatchSetting<HealthKeepMonitorThresholds>;

  constructor(
    private readonly navigation: ScreenNavigation<KeepMonitorParams>,
    private readonly monitor: Monitor,
  ) {
    const { mac = '', isOpen } = navigation.params;
    super({ isOpen: isOpen ?? false, choices: {} });
    this.power = new WatchSetting({
      mac,
      value: isOpen,
      show: (value) => this.setState({ isOpen: value }),
      read: async () => {
        const isOn = await readMonitorSwitch(monitor.key);
        if (isOn === undefined) throw new Error('an answer to something else');
        return isOn;
      },
      write: (value) => Iot.devicesManager.healthFunction(mac, monitor.key, value, ''),
      writeErrorKey: 'sync_alarm_fail',
    });
    this.thresholds = new WatchSetting({
      mac,
      show: (thresholds) => this.setState({ thresholds }),
      read: async () => readThresholds(await Iot.devicesManager.getHealtKeepMonitor(mac)),
      write: (thresholds) => Iot.devicesManager.setHealtKeepMonitor(mac, thresholds),
      writeErrorKey: 'sync_alarm_fail',
      readErrorKey: 'sync_alarm_fail',
    });
  }

  override onMount(): void {
    if (this.power.value === undefined) void this.power.read().then(() => this.readThresholds());
    else this.readThresholds();
  }

  override onUnmount(): void {
    this.tellOpener();
    super.onUnmount();
  }

  _onToggleChange = (isOpen: boolean): void => {
    if (!TouchFilter.filter()) {
      toastShort(Strings('click_too_fast'));
      return;
    }
    // A refusal puts the switch back, which the opener has to hear as well, also when the page has been left.
    void this.power.change(() => isOpen).then(() => this.tellOpener());
    this.tellOpener();
    this.readThresholds();
  };

  openPicker = (chosen: Alert): void => this.setState({ chosen });
  closePicker = (): void => this.setState({ chosen: undefined });

  /** Nothing for "off". */
  _onChangeValue = ({ field, off }: Alert, value: number | undefined): void => {
    const choice = { [field]: value ?? off };
    this.setState({ choices: { ...this.state.choices, ...choice } });
    void this.thresholds
      .change((thresholds) => ({ ...thresholds, ...choice }))
      .then(() => this.setState({ choices: {} }));
  };

  private readThresholds(): void {
    if (this.power.value && this.monitor.alerts.length > 0) void this.thresholds.read();
  }

  private tellOpener(): void {
    const isOpen = this.power.value;
    if (isOpen === undefined) return;
    this.navigation.params.detectionCallback?.(isOpen, this.monitor.type);
  }
}
