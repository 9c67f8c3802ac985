import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { getMonthName, isChinese } from '../period/periods';
import { type DateSelectParams, DateSelectScreen } from './DateSelectScreen';
import { DayButton } from './DayButton';
import { MonthList } from './MonthList';
import type { Month } from './monthGrid';

export function DateSelectScreenView({ navigation, screenProps }: ScreenComponentProps<DateSelectParams>) {
  const [model, state] = useScreenModel(() => new DateSelectScreen(navigation));
  const { language, theme } = screenProps;
  const { accentColor, cycleTextColor } = theme.theme.colorTheme;
  const formatMonth = ({ year, month }: Month) => {
    const monthName = getMonthName(new Date(year, month));
    return isChinese(language) ? `${year} ${language.strings('year')} ${monthName}` : `${monthName},${year}`;
  };
  return (
    <MonthList
      months={state.datas}
      formatMonth={formatMonth}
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

DateSelectScreenView.navigationOptions = ({ screenProps }: ScreenComponentProps): ScreenOptions => ({
  title: screenProps.language.strings('data_filter'),
});
