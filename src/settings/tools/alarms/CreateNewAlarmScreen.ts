import type { ScreenNavigation } from '../../../app/navigation/types';
import { saveAndClose } from '../../../app/widgets/saveAndClose';
import { toastShort } from '../../../app/widgets/toast';
import { Strings } from '../../../i18n/lookup';
import { onReturnToApp } from '../../../platform/onReturnToApp';
import { ScreenModel } from '../../../platform/ScreenModel';
import { formatSelectedWeekdays } from '../weekdays';
import { type AlarmListItem, getRepeatText } from './alarms';

/** Sends the alarm to the watch. Returns whether the watch accepted it. */
type SaveAlarm = (item: AlarmListItem) => Promise<boolean>;

export type CreateNewAlarmParams = { title: string } & (
  | { alarmItem?: undefined; createAlarmCallback: SaveAlarm }
  | { alarmItem: AlarmListItem; updateAlarmCallback: SaveAlarm }
);

declare module '../../../app/navigation/types' {
  interface Routes {
    createNewAlarmScreen: CreateNewAlarmParams;
  }
}

export interface CreateNewAlarmState {
  /** Time of the alarm ("HH:mm"). */
  selectTime: string;
  /** Text that says when the alarm repeats. */
  timeRepeat: string;
  /** Weekdays in the format of the watch (see `weekdays.ts`). */
  selectDay: string;
  /** Label of the alarm. */
  alarmTag: string;
  picker?: 'time' | 'repeat' | 'label';
  /** Whether the alarm is being saved. */
  loading: boolean;
}

const MAX_LABEL_LENGTH = 10;

/** Edits one alarm. The list that has opened this screen sends the alarm to the watch. */
export class CreateNewAlarmScreen extends ScreenModel<CreateNewAlarmState> {
  constructor(private readonly navigation: ScreenNavigation<CreateNewAlarmParams>) {
    const { alarmItem } = navigation.params;
    super({
      selectTime: alarmItem?.title ?? '07:30',
      timeRepeat: alarmItem ? getRepeatText(alarmItem) : Strings('only_once'),
      selectDay: alarmItem?.selectDay ?? '',
      alarmTag: alarmItem?.alarmName ?? Strings('Alarm_clock'),
      loading: false,
    });
  }

  override onMount(): void {
    onReturnToApp(this, () => {
      if (this.state.picker === 'repeat') this.closePicker();
    });
  }

  openPicker = (picker: CreateNewAlarmState['picker']): void => this.setState({ picker });
  closePicker = (): void => this.setState({ picker: undefined });

  setTime = (selectTime: string): void => this.setState({ selectTime });

  setWeekdays = (selectDay: string): void =>
    this.setState({ selectDay, timeRepeat: formatSelectedWeekdays(selectDay) || Strings('only_once') });

  /** Sets the label. If it's too long, shows a message above the keyboard and keeps the dialog open. */
  setLabel = (alarmTag: string): void => {
    if (alarmTag.trim().length > MAX_LABEL_LENGTH)
      toastShort(Strings('contactInputTips'), { position: 'top' });
    else this.setState({ alarmTag, picker: undefined });
  };

  /** Saves the alarm and switches it on. */
  _onSaveAlarmClick = (): void => {
    const { selectTime, timeRepeat, selectDay, alarmTag } = this.state;
    const item: AlarmListItem = {
      title: selectTime,
      detailTitle: `${alarmTag} ${timeRepeat}`,
      isOpen: true,
      selectDay,
      alarmName: alarmTag,
    };
    const { params } = this.navigation;
    const save = params.alarmItem ? params.updateAlarmCallback : params.createAlarmCallback;
    void saveAndClose(this, this.navigation, () => save(item));
  };
}
