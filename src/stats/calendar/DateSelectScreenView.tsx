import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { isChinese, monthName } from '../period/periods';
import { type DateSelectParams, DateSelectScreen } from './DateSelectScreen';
import { DayDisc } from './DayDisc';
import { MonthList } from './MonthList';
import type { Month } from './monthGrid';

export function DateSelectScreenView({ navigation, screenProps }: ScreenInput<DateSelectParams>) {
  const [model, state] = useScreenModel(() => new DateSelectScreen(navigation));
  const { language, theme } = screenProps;
  const { accentColor, cycleTextColor } = theme.theme.colorTheme;
  const monthTitle = ({ year, month }: Month) => {
    const name = monthName(new Date(year, month));
    return isChinese(language) ? `${year} ${language.strings('year')} ${name}` : `${name},${year}`;
  };
  return (
    <MonthList
      months={state.datas}
      monthTitle={monthTitle}
      rowHeight={42}
      renderDay={(day) => (
        <DayDisc day={day} todayColors={{ ground: accentColor, ink: cycleTextColor }} onPick={model.pick} />
      )}
      onPull={model._onLoadMoreMonthData}
    />
  );
}

DateSelectScreenView.navigationOptions = ({ screenProps }: ScreenInput): ScreenOptions => ({
  title: screenProps.language.strings('data_filter'),
});
