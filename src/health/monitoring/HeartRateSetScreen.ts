/*
 * Holds the state of a single on/off setting and keeps the screen, the watch and the phone's copy
 * in step. On opening, the watch's answer replaces the value passed by the previous screen. A
 * change shows at once, goes to the watch next, and is stored on the phone only after the watch
 * has accepted it; if the watch can't be reached or refuses, the switch goes back.
 */
import type { ScreenNavigation } from '../../app/navigation/types';
import { toastShort } from '../../app/widgets/toast';
import type { LoginInfo } from '../../cloud/loginInfo';
import { checkWatchConnection } from '../../device/checkWatchConnection';
import { HealthFuctionType } from '../../device/enumerations';
import { Strings } from '../../i18n/lookup';
import { Iot } from '../../platform/native/Iot';
import { parseMaybeJson } from '../../platform/native/nativeResults';
import { ScreenModel } from '../../platform/ScreenModel';

export interface HeartRateSetParams {
  type: string;
  loginInfo?: LoginInfo;
  switchToggle: boolean;
  title: string;
}

declare module '../../app/navigation/types' {
  interface Routes {
    heartRateSetScreen: HeartRateSetParams;
  }
}

interface HeartRateSetState {
  healthFunctionToggle: boolean;
  modalShow: boolean;
}

/** The IDs that the watch's responses start with. */
const RESPONSE_IDS: Readonly<Record<string, string>> = {
  [HealthFuctionType.heart_rate_detect]: '01',
  [HealthFuctionType.oxygen_detect]: '02',
};

/** Turns one all-day measurement on or off. The phone stores the setting, too. */
export class HeartRateSetScreen extends ScreenModel<HeartRateSetState> {
  private readonly type: string;
  private readonly userId: string;

  constructor(navigation: ScreenNavigation<HeartRateSetParams>) {
    const { type, loginInfo, switchToggle } = navigation.params;
    super({ healthFunctionToggle: switchToggle, modalShow: false });
    this.type = type;
    this.userId = String(loginInfo?.userVO.userId ?? '');
  }

  override onMount(): void {
    // Types without a response ID are neither read from the watch nor sent to it; their switch
    // changes on the screen alone.
    if (this.type in RESPONSE_IDS) void this.readFromWatch();
  }

  private async readFromWatch(): Promise<void> {
    try {
      // An empty result leaves both parts undefined, so the check of the ID ends the method and
      // the switch stays as it was.
      const [responseId, state] = parseMaybeJson(await Iot.devicesManager.getParamSetting(this.type)) ?? [];
      // Another ID means that the answer is for a different setting. For heart rate, '01' followed
      // by '00' turns the switch off, while an answer starting with '02' is ignored.
      if (responseId !== RESPONSE_IDS[this.type]) return;
      if (state === '00' || state === '01') this.setState({ healthFunctionToggle: state === '01' });
    } catch {
      // If the watch can't be read, the phone's copy decides, and if that fails as well, the
      // switch shows off.
      this.setState({ healthFunctionToggle: await this.readStoredSetting().catch(() => false) });
    }
  }

  private async readStoredSetting(): Promise<boolean> {
    const config = parseMaybeJson(await Iot.devicesManager.getUserConfig(this.userId));
    const isOn =
      this.type === HealthFuctionType.heart_rate_detect ? config?.heartRateDetect : config?.oxygenDetect;
    // A missing configuration or field counts as off.
    return Boolean(isOn);
  }

  /** Asks the user to confirm before it turns the measurement on, because that uses a lot of battery. */
  onSwitchChange = (isOn: boolean): void => {
    // The switch itself isn't changed yet, so cancelling only has to close the dialog.
    if (isOn) this.setState({ modalShow: true });
    else this.applySwitch(false);
  };

  confirm = (): void => {
    this.cancel();
    this.applySwitch(true);
  };

  cancel = (): void => this.setState({ modalShow: false });

  private applySwitch(isOn: boolean): void {
    this.setState({ healthFunctionToggle: isOn });
    if (this.type in RESPONSE_IDS) void this.sendToWatch(isOn);
  }

  private async sendToWatch(isOn: boolean): Promise<void> {
    if (!(await checkWatchConnection('', 'deviceNotConnectedTIp'))) return this.revertSwitch(isOn);
    try {
      // Awaited so that a refusal by the watch ends up in the catch block below.
      await Iot.devicesManager.healthFunction('', this.type, isOn, '');
      // The watch has accepted the setting, so an error while storing the copy doesn't matter.
      Iot.devicesManager.updateUserConfig(this.type, isOn, this.userId).catch(() => {});
    } catch {
      // The watch may answer after the user has left, and a message would then appear over another
      // screen.
      if (!this.isUnmounted) toastShort(Strings('turn_on_failed'));
      this.revertSwitch(isOn);
    }
  }

  private revertSwitch(isOn: boolean): void {
    // Goes by the attempted value, not by a remembered one: a failed attempt to turn on ends at
    // off, and the reverse.
    this.setState({ healthFunctionToggle: !isOn });
  }
}
