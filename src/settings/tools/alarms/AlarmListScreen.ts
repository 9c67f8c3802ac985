import type { ScreenNavigation } from '../../../app/navigation/types';
import { SwipeRows } from '../../../app/widgets/SwipeRows';
import { whileWaiting } from '../../../app/widgets/whileWaiting';
import { WatchList } from '../../../device/WatchList';
import { Strings } from '../../../i18n/lookup';
import { announce } from '../../../platform/announce';
import { Iot } from '../../../platform/native/Iot';
import { ScreenModel } from '../../../platform/ScreenModel';
import { StorageUtils } from '../../../platform/StorageUtils';
import { CLOCKCONFIGS } from '../../../platform/storageKeys';
import { type AlarmListItem, alarmRecords, alarmsIn } from './alarms';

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
      show: (alarmDataList) => {
        this.setState({ alarmDataList });
        StorageUtils.getInstance()._sava(CLOCKCONFIGS, alarmDataList);
      },
    });
  }

  override open(): void {
    void whileWaiting(this, () => this.list.read());
  }

  add = async (): Promise<void> => {
    this.rows.close();
    if (!this.list.value && !(await whileWaiting(this, () => this.list.read()))) return;
    if (this.isClosed) return;
    const { alarmDataList = [] } = this.state;
    if (alarmDataList.length >= MOST_ALARMS) announce(Strings('five_alarm_clocks'));
    else {
      this.navigation.navigate('createNewAlarmScreen', {
        title: Strings('create_alarm_clock'),
        createAlarmCallback: this._createAlarmCallback,
      });
    }
  };

  edit = (alarmItem: AlarmListItem, indexAlarmClock: number): void =>
    this.navigation.navigate('createNewAlarmScreen', {
      title: Strings('edit_alarm_clock'),
      alarmItem,
      indexAlarmClock,
      updateAlarmCallback: this._updateAlarmCallback,
    });

  _onChangeItemValue = (index: number, isOpen: boolean): void =>
    void this.write((alarms) =>
      alarms.map((alarm, place) => (place === index ? { ...alarm, isOpen } : alarm)),
    );

  onDelete = (index: number): void => this.change((alarms) => alarms.filter((_, place) => place !== index));

  private readonly _createAlarmCallback = (item: AlarmListItem): void =>
    this.change((alarms) => [...alarms, item]);

  private readonly _updateAlarmCallback = (item: AlarmListItem, index: number): void =>
    this.change((alarms) => alarms.map((alarm, place) => (place === index ? item : alarm)));

  /** For changes after which another alarm may stand in the place that the user is about to tap. */
  private change(edit: (alarms: AlarmListItem[]) => AlarmListItem[]): void {
    void whileWaiting(this, () => this.write(edit));
  }

  /** Onto the watch's newest list: an alarm that rings once is off there as soon as it has rung. */
  private write(edit: (alarms: AlarmListItem[]) => AlarmListItem[]): Promise<boolean> {
    void this.list.read();
    return this.list.change(edit);
  }
}
