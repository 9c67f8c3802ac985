import type { ScreenNavigation } from '../../../app/navigation/types';
import { SwipeRows } from '../../../app/widgets/SwipeRows';
import { toastShort } from '../../../app/widgets/toast';
import { whileWaiting } from '../../../app/widgets/whileWaiting';
import { EntryDraft } from '../../../device/EntryDraft';
import { WatchList } from '../../../device/WatchList';
import { Strings } from '../../../i18n/lookup';
import { Iot } from '../../../platform/native/Iot';
import { ScreenModel } from '../../../platform/ScreenModel';
import { StorageUtils } from '../../../platform/StorageUtils';
import { CLOCKCONFIGS } from '../../../platform/storageKeys';
import { type AlarmListItem, alarmRecords, alarmsIn, identityOf } from './alarms';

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
  /** Undefined until the watch has told. */
  alarmDataList?: readonly AlarmListItem[];
  loading: boolean;
}

const MOST_ALARMS = 5;

/** The alarms that the watch rings. */
export class AlarmListScreen extends ScreenModel<AlarmListState> {
  readonly rows = new SwipeRows(this.clock);
  private readonly list: WatchList<AlarmListItem>;

  constructor(private readonly navigation: ScreenNavigation<AlarmListParams>) {
    super({ loading: true });
    const { mac } = navigation.params;
    this.list = new WatchList({
      mac,
      read: async () => alarmsIn(await Iot.devicesManager.getAlarmClock(mac)),
      write: (alarms) => Iot.devicesManager.setAlarmClock(mac, alarmRecords(alarms)),
      idOf: identityOf,
      show: (alarmDataList) => {
        this.setState({ alarmDataList });
        StorageUtils.getInstance()._sava(CLOCKCONFIGS, alarmDataList);
      },
    });
  }

  override onMount(): void {
    void this.read();
  }

  read = (): Promise<boolean> => whileWaiting(this, () => this.list.read());

  add = async (): Promise<void> => {
    this.rows.close();
    if (!this.list.value && !(await this.read())) return;
    if (this.isUnmounted) return;
    const { alarmDataList = [] } = this.state;
    if (alarmDataList.length >= MOST_ALARMS) toastShort(Strings('five_alarm_clocks'));
    else {
      const draft = new EntryDraft(this.list);
      this.navigation.navigate('createNewAlarmScreen', {
        title: Strings('create_alarm_clock'),
        createAlarmCallback: (item) =>
          draft.save((now, alarms) =>
            now || alarms.length < MOST_ALARMS ? item : Strings('five_alarm_clocks'),
          ),
      });
    }
  };

  edit = (alarmItem: AlarmListItem): void => {
    const draft = new EntryDraft(this.list, this.list.entry(alarmItem));
    this.navigation.navigate('createNewAlarmScreen', {
      title: Strings('edit_alarm_clock'),
      alarmItem,
      updateAlarmCallback: (item) => draft.save(() => item),
    });
  };

  _onChangeItemValue = (alarm: AlarmListItem, isOpen: boolean): void =>
    void this.list.changeEntry(this.list.entry(alarm), (now) => ({ ...now, isOpen }));

  /** Afterwards another alarm may stand in the place that the user is about to tap. */
  onDelete = (alarm: AlarmListItem): void => {
    const entry = this.list.entry(alarm);
    void whileWaiting(this, () => this.list.changeEntry(entry, () => undefined));
  };
}
