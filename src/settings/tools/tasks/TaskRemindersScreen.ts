import type { ScreenNavigation } from '../../../app/navigation/types';
import { SwipeRows } from '../../../app/widgets/SwipeRows';
import { TouchFilter } from '../../../app/widgets/TouchFilter';
import { toastShort } from '../../../app/widgets/toast';
import { whileWaiting } from '../../../app/widgets/whileWaiting';
import { EntryDraft } from '../../../device/EntryDraft';
import { listIn, WatchList } from '../../../device/WatchList';
import { Strings } from '../../../i18n/lookup';
import { ConsoleLog } from '../../../platform/ConsoleLog';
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
  withoutSurplus,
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
      read: async () => {
        const tasks = listIn(await Iot.devicesManager.getTaskReminder(mac)).map(taskOf);
        for (const { id } of tasks) this.knownIds.add(Number(id));
        return tasks;
      },
      write: (tasks) => Iot.devicesManager.setTaskReminder(mac, taskRecords(tasks)),
      // A watch may have given several tasks one number, or none.
      idOf: ({ id, taskMsg }) => id || taskMsg,
      textOf: ({ taskMsg }) => taskMsg,
      show: (tasks) => {
        this.setState({ tasks });
        StorageUtils.getInstance()._sava(TASKCONFIGS, tasks);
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
    if (!hasRoom(this.state.tasks)) toastShort(Strings('task_count_tips'));
    else {
      this.navigation.navigate('addNewTaskReminderScreen', {
        title: Strings('create_task_reminder'),
        createAlarmCallback: this.saving(new EntryDraft(this.list)),
      });
    }
  };

  edit = (alarmItem: TaskReminderItem): void =>
    this.navigation.navigate('addNewTaskReminderScreen', {
      title: Strings('edit_task_reminder'),
      alarmItem,
      updateAlarmCallback: this.saving(new EntryDraft(this.list, this.list.entry(alarmItem))),
    });

  /** Ticks a task as done, or as still to do. */
  _onPressItem = (task: TaskReminderItem): void => {
    this.rows.close();
    if (!TouchFilter.filter(1000)) {
      ConsoleLog._onConsoleLog('TaskRemindersScreen', 'a tap came too fast');
      toastShort(Strings('click_too_fast'));
      return;
    }
    const entry = this.list.entry(task);
    const isComplete = !task.isComplete;
    const tick = (tasks: TaskReminderItem[]) => {
      const now = this.list.find(tasks, entry);
      if (!now) return Strings('entry_is_gone');
      if (now.isComplete === isComplete) return tasks;
      if (!isComplete && !hasRoom(tasks)) return Strings('task_count_tips');
      return withoutSurplus([...tasks.filter((other) => other !== now), { ...now, isComplete }]);
    };
    void whileWaiting(this, () => this.list.change(tick));
  };

  onDelete = (task: TaskReminderItem): void => {
    const entry = this.list.entry(task);
    void whileWaiting(this, () => this.list.changeEntry(entry, () => undefined));
  };

  /** The wearer may have ticked the task meanwhile. */
  private readonly saving = (draft: EntryDraft<TaskReminderItem>) => (item: TaskReminderItem) =>
    draft.save((now, tasks) => {
      if (now) return { ...item, id: now.id, isComplete: now.isComplete };
      if (!item.isComplete && !hasRoom(tasks)) return Strings('task_count_tips');
      const taken = new Set([...this.knownIds, ...tasks.map(({ id }) => Number(id))]);
      return { ...item, id: _onGetListId(taken) };
    }, withoutSurplus);
}

/** For one more task that is still to do. */
const hasRoom = (tasks?: readonly TaskReminderItem[]) => toDo(tasks).length < MOST_TASKS;
