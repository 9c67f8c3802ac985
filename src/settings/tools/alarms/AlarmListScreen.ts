import type { ScreenNavigation } from '../../../app/navigation/types';
import { runWithLoading } from '../../../app/widgets/runWithLoading';
import { SwipeGroup } from '../../../app/widgets/SwipeGroup';
import { toastShort } from '../../../app/widgets/toast';
import { EntryDraft } from '../../../device/EntryDraft';
import { isConnectedEvent, isSameWatch } from '../../../device/presence/connectTypes';
import { WatchList } from '../../../device/WatchList';
import { Strings } from '../../../i18n/lookup';
import { isDeepEqual } from '../../../platform/isDeepEqual';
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
      writeValue: (alarms) => Iot.devicesManager.setAlarmClock(mac, createAlarmRecords(alarms)),
      getId: getAlarmKey,
      showValue: (alarmDataList) => {
        const keys = alarmDataList.map(getAlarmKey);
        // Otherwise, the visible delete button could now belong to another alarm.
        if (!isDeepEqual(keys, this.state.alarmDataList?.map(getAlarmKey))) this.swipeGroup.closeOpenRow();
        this.setState({ alarmDataList });
        StorageUtils.getInstance()._sava(CLOCKCONFIGS, alarmDataList);
      },
    });
  }

  override onMount(): void {
    void this.readAlarms();
    // The watch turns off an alarm that rings only once. The list may have stayed open overnight.
    onReturnToApp(this, () => this.watchList.refresh());
    this.listen('ConnectEvent', (event) => {
      if (isConnectedEvent(event) && isSameWatch(event.mac, this.navigation.params.mac))
        this.watchList.refresh();
    });
  }

  readAlarms = (): Promise<boolean> => runWithLoading(this, () => this.watchList.read());

  addAlarm = async (): Promise<void> => {
    this.swipeGroup.closeOpenRow();
    if (!this.watchList.value && !(await this.readAlarms())) return;
    if (this.isUnmounted) return;
    const { alarmDataList = [] } = this.state;
    if (alarmDataList.length >= MAX_ALARMS) toastShort(Strings('five_alarm_clocks'));
    else {
      const draft = new EntryDraft(this.watchList);
      this.navigation.navigate('createNewAlarmScreen', {
        title: Strings('create_alarm_clock'),
        createAlarmCallback: (item) =>
          draft.save((currentAlarm, alarms) =>
            currentAlarm || alarms.length < MAX_ALARMS ? item : Strings('five_alarm_clocks'),
          ),
      });
    }
  };

  editAlarm = (alarmItem: AlarmListItem): void => {
    const draft = new EntryDraft(this.watchList, this.watchList.createEntry(alarmItem));
    this.navigation.navigate('createNewAlarmScreen', {
      title: Strings('edit_alarm_clock'),
      alarmItem,
      updateAlarmCallback: (item) => draft.save(() => item),
    });
  };

  /** Switches an alarm on or off. */
  _onChangeItemValue = (alarm: AlarmListItem, isOpen: boolean): void =>
    void this.watchList.changeEntry(this.watchList.createEntry(alarm), (currentAlarm) => ({
      ...currentAlarm,
      isOpen,
    }));

  /**
   * Deletes an alarm. Shows the loading indicator meanwhile, because another alarm may move to where the user is about
   * to tap.
   */
  onDelete = (alarm: AlarmListItem): void => {
    const entry = this.watchList.createEntry(alarm);
    void runWithLoading(this, () => this.watchList.changeEntry(entry, () => undefined));
  };
}
