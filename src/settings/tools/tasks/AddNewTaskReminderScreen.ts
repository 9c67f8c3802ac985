import { confirmUnsavedChanges } from '../../../app/navigation/confirmUnsavedChanges';
import type { ScreenNavigation } from '../../../app/navigation/types';
import { saveAndClose } from '../../../app/widgets/saveAndClose';
import { Strings } from '../../../i18n/lookup';
import { addDays, formatDate, toDate } from '../../../platform/dates/calendar';
import { onReturnToApp } from '../../../platform/onReturnToApp';
import { ScreenModel } from '../../../platform/ScreenModel';
import { formatSelectedWeekdays, parseWeekdays } from '../weekdays';
import { getRepeat, type Repeat, repeatTypes, type TaskReminderItem } from './tasks';

/** Tells whether the watch has taken the task. */
type SaveTask = (item: TaskReminderItem) => Promise<boolean>;

export type AddNewTaskReminderParams = {
  title: string;
  /** For the header, as soon as there is something to save. */
  save?: () => void;
} & (
  | { alarmItem?: undefined; createAlarmCallback: SaveTask }
  | { alarmItem: TaskReminderItem; updateAlarmCallback: SaveTask }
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
  /** The watch is about to take it. */
  loading: boolean;
}

const DATE_FORMAT = 'YYYY-MM-DD';
/** The sheet with the repeats is gone by then. */
const SHEET_CLOSING_MS = 400;

/** One task. The list that has opened it brings the result to the watch. */
export class AddNewTaskReminderScreen extends ScreenModel<AddNewTaskReminderState> {
  /** As it was opened. */
  private readonly originalTask: string;

  constructor(private readonly navigation: ScreenNavigation<AddNewTaskReminderParams>) {
    const { alarmItem } = navigation.params;
    const reminderDate = toDate((alarmItem?.isOpen && alarmItem.selectDate) || '');
    const startDate = Number.isNaN(reminderDate.getTime()) ? getNextFullHour() : reminderDate;
    super({
      taskMsg: alarmItem?.taskMsg ?? '',
      isOpen: alarmItem?.isOpen ?? false,
      day: formatDate(startDate, DATE_FORMAT),
      selectTime: formatDate(startDate, 'HH:mm'),
      repeat: getRepeat(alarmItem?.repeatType ?? ''),
      selectDay: alarmItem?.selectDay ?? '',
      loading: false,
    });
    this.originalTask = JSON.stringify(this.task);
  }

  override onMount(): void {
    confirmUnsavedChanges(
      this.navigation,
      () => !this.state.loading && JSON.stringify(this.task) !== this.originalTask,
    );
    this.updateSaveButton(this.state.taskMsg !== '');
    onReturnToApp(this, () => {
      if (this.state.picker !== 'time') this.closePicker();
    });
  }

  _onGetTaskMsg = (taskMsg: string): void => {
    this.setState({ taskMsg });
    this.updateSaveButton(taskMsg.trim() !== '');
  };

  _onChangeItemValue = (isOpen: boolean): void => this.setState({ isOpen });

  openPicker = (picker: AddNewTaskReminderState['picker']): void => this.setState({ picker });
  closePicker = (): void => this.setState({ picker: undefined });

  setDate = (day: string): void =>
    this.setState({ day: this.state.repeat === 'custom' ? findFirstDate(this.state.selectDay, day) : day });
  setTime = (selectTime: string): void => this.setState({ selectTime });

  /** On chosen days: which ones comes next, and until then the earlier repeat stays. */
  _onSureRepeat = (repeat: Repeat): void => {
    if (repeat === 'custom') this.runAfter(SHEET_CLOSING_MS, () => this.openPicker('weekdays'));
    else this.setState({ repeat });
  };

  setWeekdays = (selectDay: string): void =>
    this.setState({ repeat: 'custom', selectDay, day: findFirstDate(selectDay, this.state.day) });

  private readonly _onSaveAlarmClick = (): void => {
    const { params } = this.navigation;
    const save = params.alarmItem ? params.updateAlarmCallback : params.createAlarmCallback;
    void saveAndClose(this, this.navigation, () => save(this.task));
  };

  private get task(): TaskReminderItem {
    const { taskMsg, isOpen } = this.state;
    const { id = '', isComplete = false } = this.navigation.params.alarmItem ?? {};
    const reminderFields = isOpen
      ? this.reminderFields
      : { selectDate: '', repeatType: '0', selectDay: '', detailTitle: '' };
    return { id, taskMsg, isComplete, isOpen, ...reminderFields };
  }

  /** Days belong to a task that repeats on chosen ones. Without any it reminds once. */
  private get reminderFields() {
    const { day, selectTime, repeat, selectDay } = this.state;
    const repeatsOnDays = repeat === 'custom' && parseWeekdays(selectDay).length > 0;
    return {
      selectDate: `${day} ${selectTime}:00`,
      repeatType: String(repeatTypes.indexOf(repeat === 'custom' && !repeatsOnDays ? 'one_time' : repeat)),
      selectDay: repeatsOnDays ? selectDay : '',
      detailTitle: formatRepeat(this.state),
    };
  }

  private updateSaveButton(canInput: boolean): void {
    this.navigation.setParams({ save: canInput ? this._onSaveAlarmClick : undefined });
  }
}

/** The first of the chosen days of the week on or after that date. */
function findFirstDate(selectDay: string, day: string): string {
  const weekday = toDate(day).getDay();
  const daysUntil = parseWeekdays(selectDay).map((selectedWeekday) => (selectedWeekday - weekday + 7) % 7);
  return formatDate(addDays(day, daysUntil.length > 0 ? Math.min(...daysUntil) : 0), DATE_FORMAT);
}

/** Shortly before midnight that is today's, which has passed: the user chooses the day himself. */
function getNextFullHour(): Date {
  const now = new Date();
  now.setHours((now.getHours() + 1) % 24, 0);
  return now;
}

/** When a task repeats; a monthly and a yearly one with its day. */
export function formatRepeat({ repeat, day, selectDay }: AddNewTaskReminderState): string {
  if (repeat === 'custom') return formatSelectedWeekdays(selectDay) || Strings('only_once');
  const name = Strings(repeat);
  if (repeat === 'monthly') return `${name} ${formatDate(day, 'DD')}`;
  if (repeat === 'yearly') return `${name} ${formatDate(day, 'MM/DD')}`;
  return name;
}
