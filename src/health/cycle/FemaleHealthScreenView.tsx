/*
 * Lays out the cycle screen: the calendar card, followed by one row that opens the reminders and
 * one that opens the cycle settings. It only connects the screen model to the widgets. The model's
 * state flows down into the calendar, and the calendar's callbacks lead back to the model, which
 * sets the new state and so renders the screen again.
 */
import { Image, StyleSheet } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { CalendarButton } from '../../stats/calendar/CalendarButton';
import { CyclesCalendarComponent } from './CyclesCalendarComponent';
import { type FemaleHealthParams, FemaleHealthScreen } from './FemaleHealthScreen';

export function FemaleHealthScreenView({
  navigation,
  screenProps,
}: ScreenComponentProps<FemaleHealthParams>) {
  const [screenModel, state] = useScreenModel(() => new FemaleHealthScreen(navigation));
  const { strings } = screenProps.language;
  const { imageTheme } = screenProps.theme.theme;
  // The whole state can serve as `month` because it extends `Month`: its `year` and `month` lie
  // beside the cycle and the selected day.
  return (
    <Page>
      <CyclesCalendarComponent
        month={state}
        cycle={state.cycle}
        selectedDay={state.selectedDay}
        onSelectDay={screenModel.selectDay}
        onToggleMark={screenModel._onRecordButtonClick}
        onMonthChangeCallback={screenModel._MonthChangeSelect}
        onPickMonth={screenModel._onEditDateTime}
      />
      <ListCard>
        <ListRow
          title={strings('notice_remind')}
          rightElement={<Image source={imageTheme.deviceNoticeRemindIcon} style={styles.icon} />}
          onPress={screenModel.openReminders}
        />
      </ListCard>
      <ListCard>
        <ListRow
          title={strings('adjust_cycles')}
          rightElement={<Image source={imageTheme.adjustDateIcon} style={styles.icon} />}
          onPress={screenModel.openSettings}
        />
      </ListCard>
    </Page>
  );
}

// The header is set up outside the component and has no access to the screen model. The model
// therefore puts its handlers into the navigation params when it mounts, and the button gets
// `navigation`.
FemaleHealthScreenView.navigationOptions = ({
  navigation,
  screenProps,
}: ScreenComponentProps<FemaleHealthParams>): ScreenOptions => ({
  title: screenProps.language.strings('female_health'),
  right: <CalendarButton navigation={navigation} />,
});

const styles = StyleSheet.create({ icon: { width: 24, height: 24 } });
