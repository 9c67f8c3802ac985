/*
 * Draws the task list from the state of a TaskRemindersScreen and sends the user's taps back to
 * that model. The tasks are split into incomplete and completed ones, and each group becomes a
 * section whose rows receive a task and the model. The rows share the model's swipe group, which
 * scrolling also closes, so an open delete button doesn't stay behind. Rows read theme and
 * language from the context, while the screen itself takes them from `screenProps`.
 */
import { memo } from 'react';
import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { useReadingDirection } from '../../../app/context/useReadingDirection';
import { useScreenModel } from '../../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../../app/navigation/types';
import { CommonLoadingView } from '../../../app/widgets/CommonLoadingView';
import { EmptyList } from '../../../app/widgets/EmptyList';
import { FooterButton } from '../../../app/widgets/FooterButton';
import { Page } from '../../../app/widgets/Page';
import { SwipeRow } from '../../../app/widgets/SwipeRow';
import { Text } from '../../../app/widgets/Text';
import { isDeepEqual } from '../../../platform/isDeepEqual';
import { type TaskRemindersParams, TaskRemindersScreen } from './TaskRemindersScreen';
import { formatReminder, getCompletedTasks, getIncompleteTasks, type TaskReminderItem } from './tasks';

type Props = ScreenComponentProps<TaskRemindersParams>;

export function TaskRemindersScreenView({ navigation, screenProps }: Props) {
  const [model, { tasks, loading }] = useScreenModel(() => new TaskRemindersScreen(navigation));
  const { imageTheme } = screenProps.theme.theme;
  const { strings } = screenProps.language;
  // True both before a successful read and for a watch without tasks. Only the first case, where
  // `tasks` is undefined, offers a retry once loading has ended.
  const isEmpty = !tasks?.length;
  return (
    <Page
      isScrollable={!isEmpty}
      onScroll={model.swipeGroup.closeOpenRow}
      footer={<FooterButton icon={imageTheme.butAddIcon} text={strings('addTo')} onPress={model.addTask} />}
    >
      {isEmpty && !loading && (
        <EmptyList
          image={imageTheme.deviceTaskEmptyIcon}
          title={strings('quick_reply_empty').toUpperCase()}
          onRetry={tasks ? undefined : model.readTasks}
        />
      )}
      <Section heading={strings('not_completed')} tasks={getIncompleteTasks(tasks)} model={model} />
      <Section heading={strings('completed')} tasks={getCompletedTasks(tasks)} model={model} />
      <CommonLoadingView show={loading} loadindText={strings('loading')} />
    </Page>
  );
}

interface SectionProps {
  heading: string;
  /**
   * Contains only incomplete or only completed tasks, so `getRowKey` has to tell duplicates apart
   * within one section only.
   */
  tasks: readonly TaskReminderItem[];
  model: TaskRemindersScreen;
}

function Section({ heading, tasks, model }: SectionProps) {
  const { textTheme } = useDynamicsContext().theme.theme;
  // Leaves out the heading too, so a watch with only completed tasks shows a single section.
  if (tasks.length === 0) return null;
  return (
    <>
      <Text style={[textTheme.flatListItemSectionTitle, styles.heading]}>{heading}</Text>
      {tasks.map((task, index) => (
        <TaskRow key={getRowKey(tasks, index)} task={task} model={model} />
      ))}
    </>
  );
}

/**
 * Returns a unique key for a task, even if several have the same ID. Removing a task doesn't change the keys of tasks
 * with other IDs.
 */
function getRowKey(tasks: readonly TaskReminderItem[], index: number): string {
  const id = tasks[index]?.id;
  // Adds the number of earlier tasks with the same ID: the IDs 1, 1 and 2 give the keys "1 0", "1
  // 1" and "2 0".
  return `${id} ${tasks.slice(0, index).filter((task) => task.id === id).length}`;
}

interface TaskRowProps {
  /**
   * Compared by content, so an equal task in a new object doesn't render the row again. The
   * handlers of the row may therefore pass an older, equal object to the model, which must not
   * rely on object identity here.
   */
  task: TaskReminderItem;
  model: TaskRemindersScreen;
}

/**
 * Shows one task. Memoized, because each change creates a new list, and only rows that differ have to be rendered
 * again.
 */
const TaskRow = memo(function TaskRow({ task, model }: TaskRowProps) {
  // Read here and not passed as props, since the comparison of `memo` covers nothing but the task
  // and the model.
  const { theme, language } = useDynamicsContext();
  const { textTheme } = theme.theme;
  const { rowTextStyle } = useReadingDirection();
  return (
    <SwipeRow
      itemName={task.taskMsg}
      swipeGroup={model.swipeGroup}
      onPress={() => model.editTask(task)}
      onDelete={() => model.onDelete(task)}
      left={<CheckBox task={task} onPress={() => model._onPressItem(task)} />}
    >
      <View style={styles.texts}>
        <Text numberOfLines={1} style={[textTheme.flatListItemTitle, rowTextStyle]}>
          {task.taskMsg}
        </Text>
        {task.isOpen && (
          <Text style={[textTheme.flatListItemSectionTitle, rowTextStyle]}>
            {formatReminder(task, language.languageId)}
          </Text>
        )}
      </View>
    </SwipeRow>
  );
}, isDeepEqual);

/**
 * Shows and announces whether a task is completed, and leaves the change to `onPress`. The image
 * measures 20 by 20, and the `hitSlop` of 12 on each side enlarges the touch area to 44 by 44.
 */
function CheckBox({ task, onPress }: { task: TaskReminderItem; onPress: () => void }) {
  const { flatListItemSelectedSquareIcon, flatListItemUnSelectedSquareIcon } =
    useDynamicsContext().theme.theme.imageTheme;
  return (
    <Pressable
      accessibilityRole="checkbox"
      accessibilityLabel={task.taskMsg}
      aria-checked={task.isComplete}
      onPress={onPress}
      hitSlop={12}
    >
      <Image
        source={task.isComplete ? flatListItemSelectedSquareIcon : flatListItemUnSelectedSquareIcon}
        style={styles.checkbox}
      />
    </Pressable>
  );
}

// A function and not a fixed object, so the title follows the language in `screenProps`.
TaskRemindersScreenView.navigationOptions = ({ screenProps }: Props): ScreenOptions => ({
  title: screenProps.language.strings('task_reminders'),
});

const styles = StyleSheet.create({
  heading: { marginHorizontal: 40 },
  texts: { flex: 1, gap: 4 },
  checkbox: { width: 20, height: 20 },
});
