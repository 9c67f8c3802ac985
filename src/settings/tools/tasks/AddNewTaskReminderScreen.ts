import { confirmUnsavedChanges } from '../../../app/navigation/confirmUnsavedChanges';
import type { ScreenNavigation } from '../../../app/navigation/types';
import { saveAndClose } from '../../../app/widgets/saveAndClose';
import { Strings } from '../../../i18n/lookup';
import { addDays, formatDate, toDate } from '../../../platform/dates/calendar';
import { onReturnToApp } from '../../../platform/onReturnToApp';
import { ScreenModel } from '../../../platform/ScreenModel';
import { formatSelectedWeekdays, parseWeekdays } from '../weekdays';
import { formatRepeatDate, getRepeat, type Repeat, repeatTypes, type TaskReminderItem } from './tasks';

/** Sends the task to the watch. Returns whether the watch accepted it. */
type SaveTask = (item: TaskReminderItem) => Promise<boolean>;

export type AddNewTaskReminderParams = {
  title: string;
  /** Set by this screen, and called by the button in its header. Undefined as long as the task has no text. */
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
  /**
   * Whether the watch reminds the user of the task. If not, the fields below keep their values until it's switched on
   * again.
   */
  isOpen: boolean;
  /** Date that the user has selected ("YYYY-MM-DD"). `getFirstDay` returns the date of the first reminder. */
  day: string;
  /** Time of the reminder ("HH:mm"). */
  selectTime: string;
  repeat: Repeat;
  /** Weekdays in the format of the watch (see `weekdays.ts`). */
  selectDay: string;
  picker?: 'date' | 'time' | 'repeat' | 'weekdays';
  /** Whether the task is being saved. */
  loading: boolean;
}

const DATE_FORMAT = 'YYYY-MM-DD';
/** Time until the sheet with the repeat options has closed. */
const SHEET_CLOSING_MS = 400;

/** Edits one task. The list that has opened this screen sends the task to the watch. */
export class AddNewTaskReminderScreen extends ScreenModel<AddNewTaskReminderState> {
  /** The task as it was when the screen was opened, as JSON. */
  private readonly originalTaskJson: string;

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
    this.originalTaskJson = JSON.stringify(this.task);
  }

  override onMount(): void {
    confirmUnsavedChanges(
      this.navigation,
      () => !this.state.loading && JSON.stringify(this.task) !== this.originalTaskJson,
    );
    this.updateSaveButton(this.state.taskMsg !== '');
    onReturnToApp(this, () => {
      if (this.state.picker !== 'time') this.closePicker();
    });
  }

  /** Sets the text of the task. */
  _onGetTaskMsg = (taskMsg: string): void => {
    this.setState({ taskMsg });
    this.updateSaveButton(taskMsg.trim() !== '');
  };

  /** Switches the reminder on or off. */
  _onChangeItemValue = (isOpen: boolean): void => this.setState({ isOpen });

  openPicker = (picker: AddNewTaskReminderState['picker']): void => this.setState({ picker });
  closePicker = (): void => this.setState({ picker: undefined });

  setDate = (day: string): void => this.setState({ day });
  setTime = (selectTime: string): void => this.setState({ selectTime });

  /**
   * Sets how the task repeats. For "custom", the user selects the weekdays next, and the previous value stays until
   * then.
   */
  _onSureRepeat = (repeat: Repeat): void => {
    if (repeat === 'custom') this.runAfter(SHEET_CLOSING_MS, () => this.openPicker('weekdays'));
    else this.setState({ repeat });
  };

  setWeekdays = (selectDay: string): void => this.setState({ repeat: 'custom', selectDay });

  /** Saves the task and closes the screen. */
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

  /** The fields of a reminder that is on. If the user has selected "custom" but no weekday, it reminds once. */
  private get reminderFields() {
    const { selectTime, repeat, selectDay } = this.state;
    const repeatsOnWeekdays = repeat === 'custom' && parseWeekdays(selectDay).length > 0;
    const savedRepeat = repeat === 'custom' && !repeatsOnWeekdays ? 'one_time' : repeat;
    return {
      selectDate: `${getFirstDay(this.state)} ${selectTime}:00`,
      repeatType: String(repeatTypes.indexOf(savedRepeat)),
      selectDay: repeatsOnWeekdays ? selectDay : '',
      detailTitle: formatSelectedRepeat(this.state),
    };
  }

  private updateSaveButton(canSave: boolean): void {
    this.navigation.setParams({ save: canSave ? this._onSaveAlarmClick : undefined });
  }
}

/**
 * Returns the date of the first reminder. If the user has selected weekdays, it's the first of these on or after the
 * selected date.
 */
export function getFirstDay({ day, repeat, selectDay }: AddNewTaskReminderState): string {
  const weekdays = repeat === 'custom' ? parseWeekdays(selectDay) : [];
  if (weekdays.length === 0) return day;
  const weekday = toDate(day).getDay();
  const daysUntil = weekdays.map((selectedWeekday) => (selectedWeekday - weekday + 7) % 7);
  return formatDate(addDays(day, Math.min(...daysUntil)), DATE_FORMAT);
}

function getNextFullHour(): Date {
  const date = new Date();
  date.setHours(date.getHours() + 1, 0);
  return date;
}

/** Describes when a task repeats, including the date for monthly and yearly tasks. */
export function formatSelectedRepeat({ repeat, day, selectDay }: AddNewTaskReminderState): string {
  if (repeat === 'custom') return formatSelectedWeekdays(selectDay) || Strings('only_once');
  return `${Strings(repeat)} ${formatRepeatDate(repeat, day)}`.trimEnd();
}
