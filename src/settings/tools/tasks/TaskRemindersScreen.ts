import type { ScreenNavigation } from '../../../app/navigation/types';
import { runWithLoading } from '../../../app/widgets/runWithLoading';
import { SwipeGroup } from '../../../app/widgets/SwipeGroup';
import { TouchFilter } from '../../../app/widgets/TouchFilter';
import { toastShort } from '../../../app/widgets/toast';
import { EntryDraft } from '../../../device/EntryDraft';
import { type ListEntry, parseList, WatchList } from '../../../device/WatchList';
import { Strings } from '../../../i18n/lookup';
import { ConsoleLog } from '../../../platform/ConsoleLog';
import { Iot } from '../../../platform/native/Iot';
import { ScreenModel } from '../../../platform/ScreenModel';
import { StorageUtils } from '../../../platform/StorageUtils';
import { TASKCONFIGS } from '../../../platform/storageKeys';
import {
  _onGetListId,
  createTaskRecords,
  getIncompleteTasks,
  MAX_TASKS,
  parseTask,
  removeSurplusTask,
  type TaskReminderItem,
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
  /** Undefined until the watch has responded. */
  tasks?: readonly TaskReminderItem[];
  loading: boolean;
}

/** Shows the tasks of the watch. */
export class TaskRemindersScreen extends ScreenModel<TaskRemindersState> {
  readonly swipeGroup = new SwipeGroup(this.clock);
  /** IDs of all tasks since the screen was opened, including deleted ones. New tasks don't reuse them. */
  private readonly knownIds = new Set<number>();
  private readonly watchList: WatchList<TaskReminderItem>;

  constructor(private readonly navigation: ScreenNavigation<TaskRemindersParams>) {
    super({ loading: true });
    const { mac } = navigation.params;
    this.watchList = new WatchList({
      mac,
      readValue: async () => {
        const tasks = parseList(await Iot.devicesManager.getTaskReminder(mac)).map(parseTask);
        for (const { id } of tasks) this.knownIds.add(Number(id));
        return tasks;
      },
      writeValue: (tasks) => Iot.devicesManager.setTaskReminder(mac, createTaskRecords(tasks)),
      // Several tasks on the watch may have the same ID, or none.
      getId: ({ id, taskMsg }) => id || taskMsg,
      getText: ({ taskMsg }) => taskMsg,
      showValue: (tasks) => {
        this.setState({ tasks });
        StorageUtils.getInstance()._sava(TASKCONFIGS, tasks);
      },
    });
  }

  override onMount(): void {
    void this.readTasks();
  }

  readTasks = (): Promise<boolean> => runWithLoading(this, () => this.watchList.read());

  addTask = async (): Promise<void> => {
    this.swipeGroup.closeOpenRow();
    if (!this.watchList.value && !(await this.readTasks())) return;
    if (this.isUnmounted) return;
    if (!hasSpace(this.state.tasks)) toastShort(Strings('task_count_tips'));
    else {
      this.navigation.navigate('addNewTaskReminderScreen', {
        title: Strings('create_task_reminder'),
        createAlarmCallback: this.createSaveCallback(new EntryDraft(this.watchList)),
      });
    }
  };

  editTask = (alarmItem: TaskReminderItem): void =>
    this.navigation.navigate('addNewTaskReminderScreen', {
      title: Strings('edit_task_reminder'),
      alarmItem,
      updateAlarmCallback: this.createSaveCallback(
        new EntryDraft(this.watchList, this.watchList.createEntry(alarmItem)),
      ),
    });

  /** Marks a task as completed, or as incomplete again. */
  _onPressItem = (task: TaskReminderItem): void => {
    this.swipeGroup.closeOpenRow();
    if (!TouchFilter.filter(1000)) {
      ConsoleLog._onConsoleLog('TaskRemindersScreen', 'ignored a tap that was too fast');
      toastShort(Strings('click_too_fast'));
      return;
    }
    const entry = this.watchList.createEntry(task);
    const isComplete = !task.isComplete;
    void runWithLoading(this, () =>
      this.watchList.change((tasks) => this.setCompleted(tasks, entry, isComplete)),
    );
  };

  /** Returns the list with the changed task at its end, or an error message. */
  private setCompleted(
    tasks: TaskReminderItem[],
    entry: ListEntry<TaskReminderItem>,
    isComplete: boolean,
  ): TaskReminderItem[] | string {
    const currentTask = this.watchList.findCurrentItem(tasks, entry);
    if (!currentTask) return Strings('entry_is_gone');
    if (currentTask.isComplete === isComplete) return tasks;
    if (!isComplete && !hasSpace(tasks)) return Strings('task_count_tips');
    const otherTasks = tasks.filter((task) => task !== currentTask);
    return removeSurplusTask([...otherTasks, { ...currentTask, isComplete }]);
  }

  onDelete = (task: TaskReminderItem): void => {
    const entry = this.watchList.createEntry(task);
    void runWithLoading(this, () => this.watchList.changeEntry(entry, () => undefined));
  };

  /**
   * Returns the callback that saves a task. It keeps the current value of `isComplete`, because the user may have
   * completed the task on the watch in the meantime.
   */
  private readonly createSaveCallback = (draft: EntryDraft<TaskReminderItem>) => (item: TaskReminderItem) =>
    draft.save((currentTask, tasks) => {
      if (currentTask) return { ...item, id: currentTask.id, isComplete: currentTask.isComplete };
      if (!item.isComplete && !hasSpace(tasks)) return Strings('task_count_tips');
      const usedIds = new Set([...this.knownIds, ...tasks.map(({ id }) => Number(id))]);
      return { ...item, id: _onGetListId(usedIds) };
    }, removeSurplusTask);
}

/** Whether the watch has space for another incomplete task. */
const hasSpace = (tasks?: readonly TaskReminderItem[]) => getIncompleteTasks(tasks).length < MAX_TASKS;
