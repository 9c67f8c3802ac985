import { guardChanges } from '../../../app/navigation/guardChanges';
import type { ScreenNavigation } from '../../../app/navigation/types';
import { Strings } from '../../../i18n/lookup';
import { formatDate, moveDays, toDate } from '../../../platform/dates/calendar';
import { onReturnToApp } from '../../../platform/onReturnToApp';
import { ScreenModel } from '../../../platform/ScreenModel';
import { chosenDaysInWords, daysOf } from '../weekdays';
import { type Repeat, repeatOf, repeats, type TaskReminderItem } from './tasks';

export type AddNewTaskReminderParams = {
  title: string;
  /** For the header, as soon as there is something to save. */
  save?: () => void;
} & (
  | { alarmItem?: undefined; createAlarmCallback: (item: TaskReminderItem) => void }
  | { alarmItem: TaskReminderItem; updateAlarmCallback: (item: TaskReminderItem) => void }
);

declare module '../../../app/navigation/types' {
  interface Routes {
    addNewTaskReminderScreen: AddNewTaskReminderParams;
  }
}

export interface AddNewTaskReminderState {
  taskMsg: string;
  /** Whether the watch reminds of the task. What follows is kept while it doesn't. */
  isOpen: boolean;
  /** "YYYY-MM-DD". */
  day: string;
  /** "HH:mm". */
  selectTime: string;
  repeat: Repeat;
  selectDay: string;
  picker?: 'date' | 'time' | 'repeat' | 'weekdays';
}

const DAY = 'YYYY-MM-DD';
/** The sheet with the repeats is gone by then. */
const SHEET_GONE_MS = 400;

/** One task. The list that has opened it brings the result to the watch. */
export class AddNewTaskReminderScreen extends ScreenModel<AddNewTaskReminderState> {
  private isSaved = false;

  constructor(private readonly navigation: ScreenNavigation<AddNewTaskReminderParams>) {
    const { alarmItem } = navigation.params;
    const start = alarmItem?.isOpen ? toDate(alarmItem.selectDate) : nextHour();
    super({
      taskMsg: alarmItem?.taskMsg ?? '',
      isOpen: alarmItem?.isOpen ?? false,
      day: formatDate(start, DAY),
      selectTime: formatDate(start, 'HH:mm'),
      repeat: repeatOf(alarmItem?.repeatType ?? ''),
      selectDay: alarmItem?.selectDay ?? '',
    });
  }

  override open(): void {
    guardChanges(this.navigation, () => this.hasChanges);
    this.offerSaving(this.state.taskMsg !== '');
    onReturnToApp(this, () => {
      if (this.state.picker !== 'time') this.closePicker();
    });
  }

  _onGetTaskMsg = (taskMsg: string): void => {
    this.setState({ taskMsg });
    this.offerSaving(taskMsg.trim() !== '');
  };

  _onChangeItemValue = (isOpen: boolean): void => this.setState({ isOpen });

  openPicker = (picker: AddNewTaskReminderState['picker']): void => this.setState({ picker });
  closePicker = (): void => this.setState({ picker: undefined });

  chooseDate = (day: string): void => this.setState({ day });
  chooseTime = (selectTime: string): void => this.setState({ selectTime });

  /** On chosen days: which ones comes next, and until then the earlier repeat stays. */
  _onSureRepeat = (repeat: Repeat): void => {
    if (repeat === 'custom') this.after(SHEET_GONE_MS, () => this.openPicker('weekdays'));
    else this.setState({ repeat });
  };

  /** A task for one day of the week begins on the first such day. */
  chooseDays = (selectDay: string): void => {
    const [weekday, ...others] = daysOf(selectDay);
    const { day } = this.state;
    const isForOneDay = weekday !== undefined && others.length === 0;
    this.setState({
      repeat: 'custom',
      selectDay,
      day: isForOneDay ? formatDate(moveDays(day, (weekday - toDate(day).getDay() + 7) % 7), DAY) : day,
    });
  };

  private readonly _onSaveAlarmClick = (): void => {
    if (this.isSaved) return;
    this.isSaved = true;
    const { params } = this.navigation;
    this.navigation.pop();
    if (params.alarmItem) params.updateAlarmCallback(this.item);
    else params.createAlarmCallback(this.item);
  };

  private get item(): TaskReminderItem {
    const { taskMsg, isOpen, day, selectTime, repeat, selectDay } = this.state;
    const { id = '', isComplete = false } = this.navigation.params.alarmItem ?? {};
    const reminder = isOpen
      ? {
          selectDate: `${day} ${selectTime}:00`,
          repeatType: String(repeats.indexOf(repeat)),
          selectDay,
          detailTitle: repeatInWords(this.state),
        }
      : { selectDate: '', repeatType: '0', selectDay: '', detailTitle: '' };
    return { id, taskMsg, isComplete, isOpen, ...reminder };
  }

  private get hasChanges(): boolean {
    const { alarmItem } = this.navigation.params;
    const { taskMsg, isOpen, selectDate, repeatType, selectDay } = this.item;
    if (!alarmItem) return taskMsg !== '' || isOpen;
    if (taskMsg !== alarmItem.taskMsg || isOpen !== alarmItem.isOpen) return true;
    const isSameReminder =
      selectDate === alarmItem.selectDate &&
      repeatType === alarmItem.repeatType &&
      selectDay === alarmItem.selectDay;
    return isOpen && !isSameReminder;
  }

  private offerSaving(canInput: boolean): void {
    this.navigation.setParams({ save: canInput ? this._onSaveAlarmClick : undefined });
  }
}

/** Shortly before midnight that is today's, which has passed: the user chooses the day himself. */
function nextHour(): Date {
  const now = new Date();
  now.setHours((now.getHours() + 1) % 24, 0);
  return now;
}

/** When a task repeats; a monthly and a yearly one with its day. */
export function repeatInWords({ repeat, day, selectDay }: AddNewTaskReminderState): string {
  if (repeat === 'custom') return chosenDaysInWords(selectDay) || Strings('only_once');
  const name = Strings(repeat);
  if (repeat === 'monthly') return `${name} ${formatDate(day, 'DD')}`;
  if (repeat === 'yearly') return `${name} ${formatDate(day, 'MM/DD')}`;
  return name;
}
