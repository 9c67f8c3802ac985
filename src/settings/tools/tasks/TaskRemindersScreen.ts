/*
 * Keeps the state of the task list and carries out what the user does with it: reading, adding,
 * editing, completing and deleting tasks. Everything goes through the WatchList built in the
 * constructor, whose callbacks convert between watch records and tasks and pass each list it shows
 * to the state, the known IDs and storage. The actions hand it functions that turn the current
 * list into a new one or return an error message. A successful read has to come before a new ID is
 * chosen.
 */
import type { ScreenNavigation } from '../../../app/navigation/types';
import { runWithLoading } from '../../../app/widgets/runWithLoading';
import { SwipeGroup } from '../../../app/widgets/SwipeGroup';
import { TouchFilter } from '../../../app/widgets/TouchFilter';
import { toastShort } from '../../../app/widgets/toast';
import { parseList, WatchList } from '../../../device/WatchList';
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
    // Starts as loading because the view would otherwise show the empty list with its retry action
    // before the first read.
    super({ loading: true });
    const { mac } = navigation.params;
    this.watchList = new WatchList({
      mac,
      readValue: async () => parseList(await Iot.devicesManager.getTaskReminder(mac)).map(parseTask),
      writeValue: (tasks) => Iot.devicesManager.setTaskReminder(mac, createTaskRecords(tasks)),
      // Several tasks on the watch may have the same ID, or none.
      getKey: ({ id, taskMsg }) => `${id} ${taskMsg}`,
      showValue: (tasks) => {
        // An empty ID becomes 0, which blocks nothing because the search for a free ID starts at
        // 1.
        for (const { id } of tasks) this.knownIds.add(Number(id));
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
    // Without a successful read, `knownIds` is empty and the new task would get ID 1 even if the
    // watch already uses it.
    if (!this.watchList.value && !(await this.readTasks())) return;
    // The user may have left the screen while the tasks were being read.
    if (this.isUnmounted) return;
    if (!hasSpace(this.state.tasks)) toastShort(Strings('task_count_tips'));
    else {
      const id = _onGetListId(this.knownIds);
      this.navigation.navigate('addNewTaskReminderScreen', {
        title: Strings('create_task_reminder'),
        // `id` has to follow the spread, because it replaces the empty ID of the new task.
        createAlarmCallback: (task) => this.saveTask({ ...task, id }),
      });
    }
  };

  editTask = (alarmItem: TaskReminderItem): void =>
    this.navigation.navigate('addNewTaskReminderScreen', {
      title: Strings('edit_task_reminder'),
      alarmItem,
      updateAlarmCallback: (task) => this.saveTask(task, alarmItem),
    });

  /**
   * Checks the limit again for a new task, since the list may differ from the one `addTask` looked
   * at.
   */
  private saveTask(task: TaskReminderItem, editedTask?: TaskReminderItem): Promise<boolean> {
    return this.watchList.saveEntry(task, editedTask, (tasks) =>
      hasSpace(tasks) ? removeSurplusTask([...tasks, task]) : Strings('task_count_tips'),
    );
  }

  /** Marks a task as completed, or as incomplete again. */
  _onPressItem = (task: TaskReminderItem): void => {
    this.swipeGroup.closeOpenRow();
    if (!TouchFilter.filter(1000)) {
      ConsoleLog._onConsoleLog('TaskRemindersScreen', 'ignored a tap that was too fast');
      toastShort(Strings('click_too_fast'));
      return;
    }
    const findCurrentTask = this.watchList.createFinder(task);
    // Taken from the tapped row, not from the list being changed: if the task is already completed
    // there, it stays completed.
    const isComplete = !task.isComplete;
    /** Returns the list with the changed task at its end, or an error message. */
    const setCompleted = (tasks: TaskReminderItem[]) => {
      const currentTask = findCurrentTask(tasks);
      if (!currentTask) return Strings('entry_is_gone');
      if (!isComplete && !hasSpace(tasks)) return Strings('task_count_tips');
      // Compares objects, because comparing IDs would also drop other tasks with the same ID.
      const otherTasks = tasks.filter((otherTask) => otherTask !== currentTask);
      // With 20 completed tasks, completing another makes 21, so one is removed. That can be the
      // task just completed, if its reminder is the oldest.
      return removeSurplusTask([...otherTasks, { ...currentTask, isComplete }]);
    };
    void runWithLoading(this, () => this.watchList.change(setCompleted));
  };

  /**
   * A result of `undefined` removes the entry.
   */
  onDelete = (task: TaskReminderItem): void =>
    void runWithLoading(this, () => this.watchList.changeEntry(task, () => undefined));
}

/** Whether the watch has space for another incomplete task. */
const hasSpace = (tasks?: readonly TaskReminderItem[]) => getIncompleteTasks(tasks).length < MAX_TASKS;
