/*
 * Connects `DateSelectScreen` to the month list. The model's months go down to `MonthList`, which
 * calls back for each day it draws; a tapped day goes to the model's `selectDay`, and a request
 * for more months to its `_onLoadMoreMonthData`.
 */
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { type DateSelectParams, DateSelectScreen } from './DateSelectScreen';
import { DayButton } from './DayButton';
import { MonthList } from './MonthList';

export function DateSelectScreenView({ navigation, screenProps }: ScreenComponentProps<DateSelectParams>) {
  const [model, state] = useScreenModel(() => new DateSelectScreen(navigation));
  const { accentColor, cycleTextColor } = screenProps.theme.theme.colorTheme;
  return (
    <MonthList
      months={state.datas}
      rowHeight={42}
      renderDay={(day) => (
        <DayButton
          day={day}
          todayColors={{ background: accentColor, text: cycleTextColor }}
          onSelect={model.selectDay}
        />
      )}
      onLoadMore={model._onLoadMoreMonthData}
    />
  );
}

// The title comes from the language in `screenProps`, because this function runs outside the
// component.
DateSelectScreenView.navigationOptions = ({ screenProps }: ScreenComponentProps): ScreenOptions => ({
  title: screenProps.language.strings('data_filter'),
});
