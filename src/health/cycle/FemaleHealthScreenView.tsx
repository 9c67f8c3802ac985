import { Image, StyleSheet } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { CalendarButton } from '../../stats/calendar/CalendarButton';
import { CyclesCalendarComponent } from './CyclesCalendarComponent';
import { type FemaleHealthParams, FemaleHealthScreen } from './FemaleHealthScreen';

export function FemaleHealthScreenView({ navigation, screenProps }: ScreenInput<FemaleHealthParams>) {
  const [model, state] = useScreenModel(() => new FemaleHealthScreen(navigation));
  const { strings } = screenProps.language;
  const { imageTheme } = screenProps.theme.theme;
  return (
    <Page>
      <CyclesCalendarComponent
        month={state}
        cycle={state.cycle}
        selectedDay={state.selectedDay}
        onSelect={model.selectDay}
        onMark={model._onRecordButtonClick}
        onMonthChangeCallback={model._MonthChangeSelect}
        onPickMonth={model._onEditDateTime}
      />
      <ListCard>
        <ListRow
          title={strings('notice_remind')}
          right={<Image source={imageTheme.deviceNoticeRemindIcon} style={styles.icon} />}
          onPress={model.openReminders}
        />
      </ListCard>
      <ListCard>
        <ListRow
          title={strings('adjust_cycles')}
          right={<Image source={imageTheme.adjustDateIcon} style={styles.icon} />}
          onPress={model.openSettings}
        />
      </ListCard>
    </Page>
  );
}

FemaleHealthScreenView.navigationOptions = ({
  navigation,
  screenProps,
}: ScreenInput<FemaleHealthParams>): ScreenOptions => ({
  title: screenProps.language.strings('female_health'),
  right: <CalendarButton navigation={navigation} />,
});

const styles = StyleSheet.create({ icon: { width: 24, height: 24 } });
