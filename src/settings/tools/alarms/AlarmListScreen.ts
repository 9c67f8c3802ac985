/*
 * Keeps the state of the alarm list and carries out what the user does there. `WatchList` reads
 * and writes the alarms, and its `showValue` callback passes a list on to the state and to the
 * phone's storage. The editor screen doesn't write to the watch itself: it gets callbacks that
 * lead back to `saveAlarm`.
 */
import type { ScreenNavigation } from '../../../app/navigation/types';
import { runWithLoading } from '../../../app/widgets/runWithLoading';
import { SwipeGroup } from '../../../app/widgets/SwipeGroup';
import { toastShort } from '../../../app/widgets/toast';
import { isWatchConnected } from '../../../device/checkWatchConnection';
import { isConnectedEvent, isSameWatch } from '../../../device/presence/connectTypes';
import { WatchList } from '../../../device/WatchList';
import { Strings } from '../../../i18n/lookup';
import { Iot } from '../../../platform/native/Iot';
import { onReturnToApp } from '../../../platform/onReturnToApp';
import { ScreenModel } from '../../../platform/ScreenModel';
import { StorageUtils } from '../../../platform/StorageUtils';
import { CLOCKCONFIGS } from '../../../platform/storageKeys';
import { type AlarmListItem, createAlarmRecords, getAlarmKey, parseAlarms } from './alarms';

export { CLOCKCONFIGS } from '../../../platform/storageKeys';

export interface AlarmListParams {
  mac: string;
}

declare module '../../../app/navigation/types' {
  interface Routes {
    alarmListScreen: AlarmListParams;
  }
}

export interface AlarmListState {
  /** Undefined until the watch has responded. */
  alarmDataList?: readonly AlarmListItem[];
  loading: boolean;
}

/**
 * `addAlarm` and `saveAlarm` both check this limit. The message `five_alarm_clocks` is worded
 * separately, so it has to be checked when the number changes.
 */
const MAX_ALARMS = 5;

/** Shows the alarms of the watch. */
export class AlarmListScreen extends ScreenModel<AlarmListState> {
  readonly swipeGroup = new SwipeGroup(this.clock);
  private readonly watchList: WatchList<AlarmListItem>;

  constructor(private readonly navigation: ScreenNavigation<AlarmListParams>) {
    super({ loading: true });
    const { mac } = navigation.params;
    this.watchList = new WatchList({
      mac,
      readValue: async () => parseAlarms(await Iot.devicesManager.getAlarmClock(mac)),
      // The watch gets the complete list with each write, not just the alarm that has changed.
      // That is why nothing can be added before the list is known.
      writeValue: (alarms) => Iot.devicesManager.setAlarmClock(mac, createAlarmRecords(alarms)),
      getKey: getAlarmKey,
      showValue: (alarmDataList) => {
        this.setState({ alarmDataList });
        StorageUtils.getInstance()._sava(CLOCKCONFIGS, alarmDataList);
      },
    });
  }

  override onMount(): void {
    void this.readAlarms();
    // An alarm that rings once may have rung in the meantime. The watch has turned it off.
    onReturnToApp(this, async () => {
      // Without this check, returning to the app while the watch is out of range would start a
      // read that can't succeed, and the user would get an error message without having asked for
      // anything.
      if (await isWatchConnected(this.navigation.params.mac)) void this.watchList.read();
    });
    // The alarms may have changed while the watch was disconnected. Events of other watches are
    // ignored.
    this.listen('ConnectEvent', (event) => {
      if (isConnectedEvent(event) && isSameWatch(event.mac, this.navigation.params.mac))
        void this.watchList.read();
    });
  }

  /**
   * This is an arrow property because the view passes it on as `onRetry`, detached from the model.
   */
  readAlarms = (): Promise<boolean> => runWithLoading(this, () => this.watchList.read());

  addAlarm = async (): Promise<void> => {
    this.swipeGroup.closeOpenRow();
    // If the first read has failed, there is no list yet, so it is read again. If that doesn't
    // succeed either, the editor stays closed.
    if (!this.watchList.value && !(await this.readAlarms())) return;
    // The user may have left the screen during the read. An editor must not open on top of
    // whatever is shown now.
    if (this.isUnmounted) return;
    const { alarmDataList = [] } = this.state;
    // The user learns of the limit before filling in the editor. `saveAlarm` checks it again,
    // because the list may have grown by the time the editor confirms.
    if (alarmDataList.length >= MAX_ALARMS) toastShort(Strings('five_alarm_clocks'));
    else {
      this.navigation.navigate('createNewAlarmScreen', {
        title: Strings('create_alarm_clock'),
        createAlarmCallback: (alarm) => this.saveAlarm(alarm),
      });
    }
  };

  editAlarm = (alarmItem: AlarmListItem): void => {
    // The list may be read again while the editor is open. Then it contains new objects.
    const findCurrentAlarm = this.watchList.createFinder(alarmItem);
    this.navigation.navigate('createNewAlarmScreen', {
      title: Strings('edit_alarm_clock'),
      alarmItem,
      // The finder searches the list as it is when the user saves, not as it was when the editor
      // opened.
      updateAlarmCallback: (alarm) => this.saveAlarm(alarm, findCurrentAlarm(this.watchList.value ?? [])),
    });
  };

  private saveAlarm(alarm: AlarmListItem, editedAlarm?: AlarmListItem): Promise<boolean> {
    // The callback returns either the longer list or a message: with 4 alarms it returns 5, with 5
    // it returns the text for the user.
    return this.watchList.saveEntry(alarm, editedAlarm, (alarms) =>
      alarms.length < MAX_ALARMS ? [...alarms, alarm] : Strings('five_alarm_clocks'),
    );
  }

  /** Switches an alarm on or off. */
  _onChangeItemValue = (alarm: AlarmListItem, isOpen: boolean): void =>
    void this.watchList.changeEntry(alarm, (currentAlarm) => ({ ...currentAlarm, isOpen }));

  /**
   * Deletes an alarm. Shows the loading indicator meanwhile, because another alarm may move to where the user is about
   * to tap.
   */
  onDelete = (alarm: AlarmListItem): void =>
    void runWithLoading(this, () => this.watchList.changeEntry(alarm, () => undefined));
}
