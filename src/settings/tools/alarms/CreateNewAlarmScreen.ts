import type { ScreenNavigation } from '../../../app/navigation/types';
import { toastShort } from '../../../app/widgets/toast';
import { Strings } from '../../../i18n/lookup';
import { onReturnToApp } from '../../../platform/onReturnToApp';
import { ScreenModel } from '../../../platform/ScreenModel';
import { chosenDaysInWords } from '../weekdays';
import { type AlarmListItem, repeatOf } from './alarms';

export type CreateNewAlarmParams = { title: string } & (
  | { alarmItem?: undefined; createAlarmCallback: (item: AlarmListItem) => void }
  | {
      alarmItem: AlarmListItem;
      indexAlarmClock: number;
      updateAlarmCallback: (item: AlarmListItem, index: number) => void;
    }
);

declare module '../../../app/navigation/types' {
  interface Routes {
    createNewAlarmScreen: CreateNewAlarmParams;
  }
}

export interface CreateNewAlarmState {
  /** "HH:mm". */
  selectTime: string;
  /** When it repeats, in words. */
  timeRepeat: string;
  selectDay: string;
  alarmTag: string;
  picker?: 'time' | 'repeat' | 'label';
}

const LONGEST_LABEL = 10;

/** One alarm. The list that has opened it brings the result to the watch. */
export class CreateNewAlarmScreen extends ScreenModel<CreateNewAlarmState> {
  private isSaved = false;

  constructor(private readonly navigation: ScreenNavigation<CreateNewAlarmParams>) {
    const { alarmItem } = navigation.params;
    super({
      selectTime: alarmItem?.title ?? '07:30',
      timeRepeat: alarmItem ? repeatOf(alarmItem) : Strings('only_once'),
      selectDay: alarmItem?.selectDay ?? '',
      alarmTag: alarmItem?.alarmName ?? Strings('Alarm_clock'),
    });
  }

  override open(): void {
    onReturnToApp(this, () => {
      if (this.state.picker === 'repeat') this.closePicker();
    });
  }

  openPicker = (picker: CreateNewAlarmState['picker']): void => this.setState({ picker });
  closePicker = (): void => this.setState({ picker: undefined });

  chooseTime = (selectTime: string): void => this.setState({ selectTime });

  chooseDays = (selectDay: string): void =>
    this.setState({ selectDay, timeRepeat: chosenDaysInWords(selectDay) || Strings('only_once') });

  /** Asks for a shorter label above the keyboard, and keeps what was typed. */
  chooseLabel = (alarmTag: string): void => {
    if (alarmTag.trim().length > LONGEST_LABEL) toastShort(Strings('contactInputTips'), { position: 'top' });
    else this.setState({ alarmTag, picker: undefined });
  };

  /** Who saves an alarm wants it to ring. */
  _onSaveAlarmClick = (): void => {
    if (this.isSaved) return;
    this.isSaved = true;
    const { selectTime, timeRepeat, selectDay, alarmTag } = this.state;
    const item: AlarmListItem = {
      title: selectTime,
      detailTitle: `${alarmTag} ${timeRepeat}`,
      isOpen: true,
      selectDay,
      alarmName: alarmTag,
    };
    const { params } = this.navigation;
    this.navigation.pop();
    if (params.alarmItem) params.updateAlarmCallback(item, params.indexAlarmClock);
    else params.createAlarmCallback(item);
  };
}
