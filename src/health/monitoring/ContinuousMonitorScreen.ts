import type { ScreenNavigation } from '../../app/navigation/types';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { toastShort } from '../../app/widgets/toast';
import { HealthFuctionType, HealthMonitorType } from '../../device/enumerations';
import { readMonitoringSwitch } from '../../device/readMonitoringSwitch';
import { WatchSetting } from '../../device/WatchSetting';
import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { Iot } from '../../platform/native/Iot';
import type { HealthKeepMonitorThresholds } from '../../platform/native/watchSettings';
import { ScreenModel } from '../../platform/ScreenModel';
import { BLOOD_OXYGEN_ALERTS, HEART_RATE_ALERTS, type HealthAlert, parseThresholds } from './thresholds';

export interface ContinuousMonitorParams {
  /** MAC address of the watch. If it is missing, the connected watch is used. */
  mac?: string;
  /** Whether the measurement is on. If it is undefined, the screen reads it from the watch. */
  isOpen: boolean | undefined;
  /** Called after each change, and when the screen is closed. */
  detectionCallback?: (isOpen: boolean, type: HealthMonitorType) => void;
}

declare module '../../app/navigation/types' {
  interface Routes {
    heartRateKeepMonitor: ContinuousMonitorParams;
    bloodOxyKeepMonitor: ContinuousMonitorParams;
    autoPressureDetection: ContinuousMonitorParams;
  }
}

export interface Monitor {
  type: HealthMonitorType;
  /** The watch's name for the setting. */
  key: string;
  titleKey: TranslationKey;
  detailKey: TranslationKey;
  alerts: readonly HealthAlert[];
}

/** The measurements that the watch can take all day. */
export const MONITORS = {
  heartRate: {
    type: HealthMonitorType.heartRate,
    key: HealthFuctionType.heart_rate_detect,
    titleKey: 'allday_heart_rate',
    detailKey: 'allday_heart_rate_detail',
    alerts: HEART_RATE_ALERTS,
  },
  bloodOxygen: {
    type: HealthMonitorType.bloodOxygen,
    key: HealthFuctionType.oxygen_detect,
    titleKey: 'allday_blood_oxygen',
    detailKey: 'allday_blood_oxygen_detail',
    alerts: BLOOD_OXYGEN_ALERTS,
  },
  stress: {
    type: HealthMonitorType.preessureDetection,
    key: HealthFuctionType.pressure_detect,
    titleKey: 'automatic_pressure_detection',
    detailKey: 'automatic_pressure_detection_detail',
    alerts: [],
  },
} as const satisfies Record<string, Monitor>;

interface ContinuousMonitorState {
  isOpen: boolean;
  /** Undefined until the watch has sent them. */
  thresholds?: HealthKeepMonitorThresholds;
  /** Values that the user has selected, until the watch accepts or rejects them. */
  pendingThresholds: Partial<HealthKeepMonitorThresholds>;
  /** The alert whose picker is open. */
  editedAlert?: HealthAlert;
}

/** Turns an all-day measurement on or off, and sets the values at which the watch alerts its wearer. */
export class ContinuousMonitorScreen extends ScreenModel<ContinuousMonitorState> {
  private readonly switchSetting: WatchSetting<boolean>;
  private readonly thresholdSetting: WatchSetting<HealthKeepMonitorThresholds>;

  constructor(
    private readonly navigation: ScreenNavigation<ContinuousMonitorParams>,
    private readonly monitor: Monitor,
  ) {
    const { mac = '', isOpen } = navigation.params;
    super({ isOpen: isOpen ?? false, pendingThresholds: {} });
    this.switchSetting = new WatchSetting({
      mac,
      value: isOpen,
      showValue: (value) => this.setState({ isOpen: value }),
      readValue: async () => {
        const isOn = await readMonitoringSwitch(monitor.key);
        if (isOn === undefined) throw new Error('The response belongs to another request.');
        return isOn;
      },
      writeValue: (value) => Iot.devicesManager.healthFunction(mac, monitor.key, value, ''),
      writeErrorKey: 'sync_alarm_fail',
      readErrorKey: 'sync_alarm_fail',
    });
    this.thresholdSetting = new WatchSetting({
      mac,
      showValue: (thresholds) => this.setState({ thresholds }),
      readValue: async () => parseThresholds(await Iot.devicesManager.getHealtKeepMonitor(mac)),
      writeValue: (thresholds) => Iot.devicesManager.setHealtKeepMonitor(mac, thresholds),
      writeErrorKey: 'sync_alarm_fail',
      readErrorKey: 'sync_alarm_fail',
    });
  }

  override onMount(): void {
    if (this.switchSetting.value === undefined)
      void this.switchSetting.read().then(() => this.readThresholds());
    else this.readThresholds();
  }

  override onUnmount(): void {
    this.notifyPreviousScreen();
    super.onUnmount();
  }

  /** Turns the measurement on or off. */
  _onToggleChange = (isOpen: boolean): void => {
    if (!TouchFilter.filter()) {
      toastShort(Strings('click_too_fast'));
      return;
    }
    // If the watch rejects the change, the switch is reset. Report this to the previous screen, too, even if this
    // screen is closed by then.
    void this.switchSetting.change(() => isOpen).then(() => this.notifyPreviousScreen());
    this.notifyPreviousScreen();
    this.readThresholds();
  };

  openPicker = (editedAlert: HealthAlert): void => this.setState({ editedAlert });
  closePicker = (): void => this.setState({ editedAlert: undefined });

  /** Saves the value that was selected for an alert. Undefined turns the alert off. */
  _onChangeValue = ({ field, offValue }: HealthAlert, value: number | undefined): void => {
    const newThreshold = { [field]: value ?? offValue };
    this.setState({ pendingThresholds: { ...this.state.pendingThresholds, ...newThreshold } });
    void this.thresholdSetting
      .change((thresholds) => ({ ...thresholds, ...newThreshold }))
      .then(() => this.setState({ pendingThresholds: {} }));
  };

  private readThresholds(): void {
    if (this.switchSetting.value && this.monitor.alerts.length > 0) void this.thresholdSetting.read();
  }

  private notifyPreviousScreen(): void {
    const isOpen = this.switchSetting.value;
    if (isOpen === undefined) return;
    this.navigation.params.detectionCallback?.(isOpen, this.monitor.type);
  }
}
