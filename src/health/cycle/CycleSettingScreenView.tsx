import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { DateSheet } from '../../app/widgets/DateSheet';
import { FootButton } from '../../app/widgets/FootButton';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow, SwitchRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { WheelSheet } from '../../app/widgets/WheelSheet';
import { type CycleSettingParams, CycleSettingScreen } from './CycleSettingScreen';

const daysFrom = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, place) => String(first + place));

const lengths = [
  { value: 'period', title: 'cycle_period_title', rows: daysFrom(2, 15) },
  { value: 'cyclePeriod', title: 'cycle_title', rows: daysFrom(17, 60) },
] as const;

export function CycleSettingScreenView({ navigation, screenProps }: ScreenInput<CycleSettingParams>) {
  const [model, state] = useScreenModel(() => new CycleSettingScreen(navigation));
  const { strings } = screenProps.language;
  const { isFirstUse } = navigation.params;
  const start = isFirstUse && (
    <FootButton
      text={strings('start_use')}
      disabled={state.isStarting}
      onPress={() => void model._updateAllConfigToWatch()}
    />
  );
  return (
    <Page foot={start}>
      {isFirstUse && (
        <ListCard>
          <ListRow
            title={strings('recent_cycle_title')}
            value={state.recentDate}
            onPress={() => model._onCycleItemClick('recentDate')}
          />
        </ListCard>
      )}
      {lengths.map(({ value, title }) => (
        <ListCard key={value}>
          <ListRow
            title={strings(title)}
            value={`${state[value]} ${strings('unit_day')}`}
            onPress={() => model._onCycleItemClick(value)}
          />
        </ListCard>
      ))}
      <ListCard>
        <SwitchRow
          title={strings('period_prediction')}
          isOn={state.isPredictionOpen}
          onChange={model._onSwitchChange}
        />
      </ListCard>
      <DateSheet
        visible={state.edited === 'recentDate'}
        day={state.recentDate}
        onConfirm={model.chooseDay}
        onCancel={model.closePicker}
      />
      {lengths.map(({ value, title, rows }) => (
        <WheelSheet
          key={value}
          visible={state.edited === value}
          title={strings(title)}
          wheels={[{ rows, start: String(state[value]), unit: strings('unit_day') }]}
          onConfirm={model._onChangeValue}
          onCancel={model.closePicker}
        />
      ))}
    </Page>
  );
}

CycleSettingScreenView.navigationOptions = ({
  screenProps,
}: ScreenInput<CycleSettingParams>): ScreenOptions => ({
  title: screenProps.language.strings('adjust_cycles'),
});
