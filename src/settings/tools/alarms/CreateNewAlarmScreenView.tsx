/*
 * Shows the editor for one alarm: three cards with its time, repetition and label, each of which
 * opens its own dialog. The model holds the values; this component only draws its state and passes
 * the model's methods as handlers. The dialogs are told apart by the single value `picker`, so at
 * most one is visible. Changes stay in the model until the save button hands them to the callback
 * in the navigation parameters.
 */
import { useScreenModel } from '../../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../../app/navigation/types';
import { CommonLoadingView } from '../../../app/widgets/CommonLoadingView';
import { FooterButton } from '../../../app/widgets/FooterButton';
import { Page } from '../../../app/widgets/Page';
import { TextInputDialog } from '../../../app/widgets/TextInputDialog';
import { TimeSheet } from '../../../app/widgets/TimeSheet';
import { ClockTime } from '../ClockTime';
import { EditorCard } from '../EditorCard';
import { WeekdaySheet } from '../WeekdaySheet';
import { type CreateNewAlarmParams, CreateNewAlarmScreen } from './CreateNewAlarmScreen';

type Props = ScreenComponentProps<CreateNewAlarmParams>;

export function CreateNewAlarmScreenView({ navigation, screenProps }: Props) {
  // The model reads the navigation parameters in its constructor. The fields therefore start with
  // the values of the given alarm, or with 07:30, "only once" and the default label for a new one.
  const [model, state] = useScreenModel(() => new CreateNewAlarmScreen(navigation));
  const { selectTime, timeRepeat, selectDay, alarmTag, picker, loading } = state;
  const { strings } = screenProps.language;
  return (
    <Page
      footer={
        <FooterButton
          icon={screenProps.theme.theme.imageTheme.deviceAlarmAddIcon}
          text={strings('save_alarm_clock').toUpperCase()}
          onPress={model._onSaveAlarmClick}
        />
      }
    >
      <EditorCard title={strings('time')} onPress={() => model.openPicker('time')}>
        <ClockTime time={selectTime} />
      </EditorCard>
      <EditorCard title={strings('repeat')} value={timeRepeat} onPress={() => model.openPicker('repeat')} />
      <EditorCard title={strings('label')} value={alarmTag} onPress={() => model.openPicker('label')} />
      <TimeSheet
        visible={picker === 'time'}
        title={strings('time')}
        time={selectTime}
        onConfirm={model.setTime}
        onCancel={model.closePicker}
      />
      <WeekdaySheet
        visible={picker === 'repeat'}
        weekdayMask={selectDay}
        onConfirm={model.setWeekdays}
        onCancel={model.closePicker}
      />
      <TextInputDialog
        visible={picker === 'label'}
        titleText={strings('modify_alarm_label')}
        detailText={alarmTag}
        onConfirmClick={model.setLabel}
        onCancelClick={model.closePicker}
      />
      <CommonLoadingView show={loading} loadindText={strings('loading')} />
    </Page>
  );
}

// The title comes from the caller because the same screen creates and edits alarms.
CreateNewAlarmScreenView.navigationOptions = ({ navigation }: Props): ScreenOptions => ({
  title: navigation.params.title,
});
