/*
 * Shows the cycle settings as rows, each of which opens a picker, and passes what the user does to
 * the screen model. The model's state comes back as row values and decides through its edited
 * field which picker is visible, so at most one is open. On first use there is also a row for the
 * latest period and a footer button that sends everything at once; otherwise each change is saved
 * as it is made.
 */
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { DateSheet } from '../../app/widgets/DateSheet';
import { FooterButton } from '../../app/widgets/FooterButton';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow, SwitchRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { WheelSheet } from '../../app/widgets/WheelSheet';
import { type CycleSettingParams, CycleSettingScreen } from './CycleSettingScreen';

/**
 * Both limits are included, hence the + 1: limits of 2 and 15 give 14 rows, from "2" to "15". Rows
 * are strings, which the model converts back to numbers.
 */
const createDayRows = (min: number, max: number) =>
  Array.from({ length: max - min + 1 }, (_, index) => String(min + index));

/**
 * Feeds both the rows and their pickers, so a field added here gets both. The longest period, 15
 * days, is shorter than the shortest cycle, 17 days, so no selection can make a period outlast its
 * cycle. The const assertion keeps the field names as literal types, which indexing the state
 * requires.
 */
const lengthSettings = [
  { field: 'period', titleKey: 'cycle_period_title', rows: createDayRows(2, 15) },
  { field: 'cyclePeriod', titleKey: 'cycle_title', rows: createDayRows(17, 60) },
] as const;

export function CycleSettingScreenView({
  navigation,
  screenProps,
}: ScreenComponentProps<CycleSettingParams>) {
  const [screenModel, state] = useScreenModel(() => new CycleSettingScreen(navigation));
  const { strings } = screenProps.language;
  const { isFirstUse } = navigation.params;
  // Is false after the first setup, which leaves the page without a button. Disabling it while
  // saving shows the user that the model ignores further taps until the watch has answered.
  const startButton = isFirstUse && (
    <FooterButton
      text={strings('start_use')}
      disabled={state.isSavingSetup}
      onPress={() => void screenModel._updateAllConfigToWatch()}
    />
  );
  return (
    <Page footer={startButton}>
      {isFirstUse && (
        <ListCard>
          <ListRow
            title={strings('recent_cycle_title')}
            value={state.recentDate}
            onPress={() => screenModel._onCycleItemClick('recentDate')}
          />
        </ListCard>
      )}
      {lengthSettings.map(({ field, titleKey }) => (
        <ListCard key={field}>
          <ListRow
            title={strings(titleKey)}
            value={`${state[field]} ${strings('unit_day')}`}
            onPress={() => screenModel._onCycleItemClick(field)}
          />
        </ListCard>
      ))}
      <ListCard>
        <SwitchRow
          title={strings('period_prediction')}
          isOn={state.isPredictionOpen}
          onChange={screenModel._onSwitchChange}
        />
      </ListCard>
      <DateSheet
        visible={state.editedField === 'recentDate'}
        day={state.recentDate}
        onConfirm={screenModel.selectDay}
        onCancel={screenModel.closePicker}
      />
      {lengthSettings.map(({ field, titleKey, rows }) => (
        <WheelSheet
          key={field}
          visible={state.editedField === field}
          title={strings(titleKey)}
          wheels={[{ rows, initialValue: String(state[field]), unit: strings('unit_day') }]}
          onConfirm={screenModel._onChangeValue}
          onCancel={screenModel.closePicker}
        />
      ))}
    </Page>
  );
}

CycleSettingScreenView.navigationOptions = ({
  screenProps,
}: ScreenComponentProps<CycleSettingParams>): ScreenOptions => ({
  title: screenProps.language.strings('adjust_cycles'),
});
