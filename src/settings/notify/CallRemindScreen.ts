/*
 * Holds one on/off value that stands for the call reminder or for the do-not-disturb mode,
 * depending on the type in the route params. A change by the user goes to WatchSetting, whose
 * write callback stores the value in the user's config and sends it to the watch, while show
 * copies the setting's value into the screen's state. Opening the screen sends the reminder value
 * once more for calls and then listens for events, which can move the switch only in
 * do-not-disturb mode.
 */
import type { ScreenNavigation } from '../../app/navigation/types';
import { WatchSettings } from '../../device/enumerations';
import { WatchSetting } from '../../device/WatchSetting';
import { Strings } from '../../i18n/lookup';
import { announce } from '../../platform/announce';
import { Iot } from '../../platform/native/Iot';
import { unanswered } from '../../platform/native/manager';
import { phone } from '../../platform/phone';
import { ScreenModel } from '../../platform/ScreenModel';
import { systemServices } from '../../platform/systemServices';

export interface CallRemindParams {
  mac: string;
  pid: string;
  userId: string;
  type: typeof WatchSettings.incall_remind | typeof WatchSettings.disturb_mode;
  /** As the watch has it. */
  toggle: boolean;
  title: string;
}

declare module '../../app/navigation/types' {
  interface Routes {
    callRemindScreen: CallRemindParams;
  }
}

/** The one switch of two settings: whether the watch shows calls, and whether it keeps quiet. */
export class CallRemindScreen extends ScreenModel<{ callToggle: boolean }> {
  /**
   * Fixed for the life of the screen. It decides which command is written, which error is
   * announced, whether watch events count and whether permissions are requested.
   */
  readonly isForCalls: boolean;
  private readonly setting: WatchSetting<boolean>;

  constructor(private readonly navigation: ScreenNavigation<CallRemindParams>) {
    const { mac, type, toggle } = navigation.params;
    super({ callToggle: toggle });
    this.isForCalls = type === WatchSettings.incall_remind;
    this.setting = new WatchSetting({
      mac,
      value: toggle,
      show: (callToggle) => this.setState({ callToggle }),
      write: (isOn) => (this.isForCalls ? this._onSetCallSwitch(isOn) : this._onSetDisturbMode(isOn)),
      refused: this.isForCalls ? 'openCallReminderError' : 'openDisturbError',
      keepsRefused: true,
    });
  }

  override open(): void {
    if (this.isForCalls) {
      // Sends the value that the params hold, which is also the switch's starting position. A
      // failure is announced but doesn't move the switch.
      this.setCallRemind(this.navigation.params.toggle).catch(() =>
        announce(Strings('openCallReminderError')),
      );
    }
    if (phone.kind === 'android') {
      // Without it the phone doesn't tell the watch of calls.
      unanswered(() => Iot.appManager.startCallService());
      if (this.isForCalls) {
        systemServices.requestPermissions(['READ_CALL_LOG', 'READ_CONTACTS']).catch(() => {});
      }
    }
    // An event without a result counts as '00' and so turns the switch off. '01' turns it on, and
    // a value such as '02' changes nothing.
    this.listen('DeviceBaseEvent', ({ category, result = '00' }) => {
      if (category !== 'disturb' || this.isForCalls) return;
      if (result === '00' || result === '01') this.setting.hear(result === '01');
    });
  }

  /**
   * An arrow field keeps its this when the view passes it on as a bare onChange. The edit ignores
   * the current value and sets the given one.
   */
  _onToggleChangeCallRemind = (isOn: boolean): void => void this.setting.change(() => isOn);

  /**
   * The two commands run in turn: if setCallSwitch rejects, setCallRemind isn't sent, and the
   * rejection goes back to the setting. The config is updated before either and isn't awaited.
   */
  private async _onSetCallSwitch(isOn: boolean): Promise<void> {
    this.keep('callRemind', isOn);
    await Iot.devicesManager.setCallSwitch(this.navigation.params.mac, isOn);
    await this.setCallRemind(isOn);
  }

  private setCallRemind(isOn: boolean): Promise<unknown> {
    return Iot.devicesManager.setCallRemind(this.navigation.params.mac, isOn);
  }

  private _onSetDisturbMode(isOn: boolean): Promise<unknown> {
    const { disturb_mode } = WatchSettings;
    // The same constant is the key in the config and an argument of the command, whereas calls are
    // kept under 'callRemind'.
    this.keep(disturb_mode, isOn);
    return Iot.devicesManager.switchDisturbMode(this.navigation.params.mac, disturb_mode, isOn);
  }

  /** The user's other watches get it when they connect. */
  private keep(key: string, isOn: boolean): void {
    const { userId } = this.navigation.params;
    // A failed update of the config is swallowed, so it can't make the write to the watch count as
    // refused.
    Iot.devicesManager.updateUserConfig(key, isOn, userId).catch(() => {});
  }
}
