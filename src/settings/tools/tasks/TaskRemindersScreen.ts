import type { ScreenNavigation } from '../../../app/navigation/types';
import { SwipeRows } from '../../../app/widgets/SwipeRows';
import { TouchFilter } from '../../../app/widgets/TouchFilter';
import { whileWaiting } from '../../../app/widgets/whileWaiting';
import { WatchList } from '../../../device/WatchList';
import { Strings } from '../../../i18n/lookup';
import { announce } from '../../../platform/announce';
import { ConsoleLog } from '../../../platform/ConsoleLog';
import { fromPlatformForm } from '../../../platform/native/conventions';
import { Iot } from '../../../platform/native/Iot';
import { ScreenModel } from '../../../platform/ScreenModel';
import { StorageUtils } from '../../../platform/StorageUtils';
import { TASKCONFIGS } from '../../../platform/storageKeys';
import {
  _onGetListId,
  MOST_TASKS,
  type TaskReminderItem,
  taskOf,
  taskRecords,
  toDo,
  withTask,
} from './tasks';

export { TASKCONFIGS } from '../../../platform/storageKeys';

export interface TaskRemindersParams {
  mac: string;
}

declare module '../../../app/navigation/types' {
  interface Routes {
    taskRemindersScreen: TaskRemindersParams;
  }
}

export interface TaskRemindersState {
  /** Undefined until the watch has told. */
  tasks?: readonly TaskReminderItem[];
  loading: boolean;
}

/** What the wearer has to do. */
export class TaskRemindersScreen extends ScreenModel<TaskRemindersState> {
  readonly rows = new SwipeRows(this.clock);
  /** Also those of tasks that were deleted a moment ago. */
  private readonly knownIds = new Set<number>();
  private readonly list: WatchList<TaskReminderItem>;

  constructor(private readonly navigation: ScreenNavigation<TaskRemindersParams>) {
    super({ loading: true });
    const { mac } = navigation.params;
    this.list = new WatchList({
      mac,
      read: async () => fromPlatformForm(await Iot.devicesManager.getTaskReminder(mac)).map(taskOf),
      write: (tasks) => Iot.devicesManager.setTaskReminder(mac, taskRecords(tasks)),
      show: (tasks) => {
        for (const { id } of tasks) this.knownIds.add(Number(id));
        this.setState({ tasks });
        StorageUtils.getInstance()._sava(TASKCONFIGS, tasks);
      },
    });
  }

  override open(): void {
    void whileWaiting(this, () => this.list.read());
  }

  add = async (): Promise<void> => {
    this.rows.close();
    if (!this.list.value && !(await whileWaiting(this, () => this.list.read()))) return;
    if (this.isClosed || !this.hasRoom()) return;
    this.navigation.navigate('addNewTaskReminderScreen', {
      title: Strings('create_task_reminder'),
      createAlarmCallback: this._createAlarmCallback,
    });
  };

  edit = (alarmItem: TaskReminderItem): void =>
    this.navigation.navigate('addNewTaskReminderScreen', {
      title: Strings('edit_task_reminder'),
      alarmItem,
      updateAlarmCallback: this._updateAlarmCallback,
    });

  /** Ticks a task as done, or as still to do. */
  _onPressItem = (task: TaskReminderItem): void => {
    this.rows.close();
    if (!TouchFilter.filter(1000)) {
      ConsoleLog._onConsoleLog('TaskRemindersScreen', 'a tap came too fast');
      announce(Strings('click_too_fast'));
    } else if (!task.isComplete || this.hasRoom()) {
      this.change((tasks) => withTask(tasks, { ...task, isComplete: !task.isComplete }));
    }
  };

  onDelete = (task: TaskReminderItem): void =>
    this.change((tasks) => tasks.filter(({ id }) => id !== task.id));

  private readonly _createAlarmCallback = (item: TaskReminderItem): void => {
    const id = _onGetListId(this.knownIds);
    this.change((tasks) => withTask(tasks, { ...item, id }));
  };

  private readonly _updateAlarmCallback = (item: TaskReminderItem): void =>
    this.change((tasks) => tasks.map((task) => (task.id === item.id ? item : task)));

  /** For one more task that is still to do. */
  private hasRoom(): boolean {
    const hasRoom = toDo(this.state.tasks).length < MOST_TASKS;
    if (!hasRoom) announce(Strings('task_count_tips'));
    return hasRoom;
  }

  private change(edit: (tasks: TaskReminderItem[]) => TaskReminderItem[]): void {
    void whileWaiting(this, () => this.list.change(edit));
  }
}
