/*
 * Shows the editor for one task: its text, a reminder switch and, while that is on, rows for date,
 * time and repetition. Each row sets `picker` in the model, which decides which sheet is visible,
 * and the sheet's choice goes back into the state and redraws the rows. Saving starts in the
 * header, outside this component, through the `save` function that the model puts in the route
 * parameters.
 */
import { StyleSheet } from 'react-native';
import { useReadingDirection } from '../../../app/context/useReadingDirection';
import { useScreenModel } from '../../../app/context/useScreenModel';
import { HeaderButton } from '../../../app/navigation/ScreenHeader';
import type { ScreenComponentProps, ScreenOptions } from '../../../app/navigation/types';
import { CommonLoadingView } from '../../../app/widgets/CommonLoadingView';
import { DateSheet } from '../../../app/widgets/DateSheet';
import { ListCard } from '../../../app/widgets/ListCard';
import { SwitchRow } from '../../../app/widgets/ListRow';
import { Page } from '../../../app/widgets/Page';
import { Text } from '../../../app/widgets/Text';
import { TextInput } from '../../../app/widgets/TextInput';
import { TimeSheet } from '../../../app/widgets/TimeSheet';
import { formatDate } from '../../../platform/dates/calendar';
import { ClockTime } from '../ClockTime';
import { EditorCard } from '../EditorCard';
import { WeekdaySheet } from '../WeekdaySheet';
import {
  type AddNewTaskReminderParams,
  AddNewTaskReminderScreen,
  formatSelectedRepeat,
  getFirstDay,
} from './AddNewTaskReminderScreen';
import { TaskRepeatView } from './TaskRepeatView';

type Props = ScreenComponentProps<AddNewTaskReminderParams>;

/**
 * Applied only by the text field. The model saves the text it gets without checking its length.
 */
const MAX_TASK_LENGTH = 50;

export function AddNewTaskReminderScreenView({ navigation, screenProps }: Props) {
  const [model, state] = useScreenModel(() => new AddNewTaskReminderScreen(navigation));
  const { taskMsg, isOpen, selectTime, repeat, selectDay, picker, loading } = state;
  // Can be later than the selected date. If that is Thursday, 2026-01-15, and only Monday is
  // selected, (1 - 4 + 7) % 7 gives 4 days, so it's 2026-01-19. The row and the date sheet both
  // use this value, so the sheet opens on the date that the user sees.
  const firstDay = getFirstDay(state);
  const { colorTheme, textTheme } = screenProps.theme.theme;
  const { strings } = screenProps.language;
  const { isRightToLeft, textStyle, rowTextStyle } = useReadingDirection();
  // `picker` holds one name at a time, so two sheets are never visible together. Choosing "custom"
  // in the repeat sheet doesn't change `repeat` yet: the model waits 400 ms for that sheet to
  // close and then opens the weekday sheet. Cancelling there leaves the earlier repetition in
  // place.
  return (
    <Page>
      <TextInput
        multiline
        maxLength={MAX_TASK_LENGTH}
        autoCapitalize="none"
        autoCorrect={false}
        returnKeyType="done"
        submitBehavior="blurAndSubmit"
        accessibilityLabel={strings('task_reminders_tips')}
        placeholder={strings('task_reminders_tips')}
        placeholderTextColor={colorTheme.placeholderTextColorColor}
        value={taskMsg}
        onChangeText={model._onGetTaskMsg}
        style={[
          textTheme.inputTitle,
          // The user may write in any language, so only the placeholder has a fixed reading direction.
          taskMsg ? rowTextStyle : isRightToLeft && textStyle,
          styles.field,
          { backgroundColor: colorTheme.flatListItemBackGroundColor },
        ]}
      />
      <Text style={[textTheme.flatListItemSectionTitle, styles.tip]}>
        {strings('task_reminder_text_tip')}
      </Text>
      <ListCard>
        <SwitchRow title={strings('reminder')} isOn={isOpen} onChange={model._onChangeItemValue} />
      </ListCard>
      {isOpen && (
        <>
          <EditorCard
            title={strings('date')}
            value={formatDate(firstDay, 'YYYY/MM/DD')}
            onPress={() => model.openPicker('date')}
          />
          <EditorCard title={strings('time')} onPress={() => model.openPicker('time')}>
            <ClockTime time={selectTime} />
          </EditorCard>
          <EditorCard
            title={strings('repeat')}
            value={formatSelectedRepeat(state)}
            onPress={() => model.openPicker('repeat')}
          />
        </>
      )}
      <DateSheet
        visible={picker === 'date'}
        day={firstDay}
        onConfirm={model.setDate}
        onCancel={model.closePicker}
      />
      <TimeSheet
        visible={picker === 'time'}
        title={strings('time')}
        time={selectTime}
        onConfirm={model.setTime}
        onCancel={model.closePicker}
      />
      <TaskRepeatView
        visible={picker === 'repeat'}
        repeat={repeat}
        onConfirm={model._onSureRepeat}
        onCancel={model.closePicker}
      />
      <WeekdaySheet
        visible={picker === 'weekdays'}
        title={strings('custom')}
        weekdayMask={selectDay}
        onConfirm={model.setWeekdays}
        onCancel={model.closePicker}
      />
      <CommonLoadingView show={loading} loadindText={strings('loading')} />
    </Page>
  );
}

AddNewTaskReminderScreenView.navigationOptions = ({ navigation, screenProps }: Props): ScreenOptions => {
  // `save` is undefined while the text is empty or has only spaces typed by the user, which
  // disables the button. The model updates the parameter with each change of the text. The
  // function reads the state when it's called, so it saves the latest values even if only the date
  // or time has changed since.
  const { title, save } = navigation.params;
  return {
    title,
    right: (
      <HeaderButton
        image={screenProps.theme.theme.imageTheme.navConfirmIcon}
        label={screenProps.language.strings('confirm')}
        disabled={!save}
        onPress={() => save?.()}
      />
    ),
  };
};

/**
 * `textAlignVertical` is for Android, which would otherwise center the text vertically in the tall
 * field.
 */
const styles = StyleSheet.create({
  field: {
    minHeight: 120,
    marginHorizontal: 20,
    padding: 20,
    borderRadius: 20,
    textAlignVertical: 'top',
  },
  tip: { marginHorizontal: 40 },
});
