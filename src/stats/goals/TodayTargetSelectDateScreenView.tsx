import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { DateTimeChangeTool, LanguageType } from '../../platform/DateTimeChangeTool';
import { DayDisc } from '../calendar/DayDisc';
import { MonthList } from '../calendar/MonthList';
import { type Month, monthKey } from '../calendar/monthGrid';
import { isChinese } from '../period/periods';
import { TodayTargetCirleView } from './TodayTargetCirleView';
import { type TodayTargetDateParams, TodayTargetSelectDateScreen } from './TodayTargetSelectDateScreen';
import { smallRings } from './WeekStrip';

export function TodayTargetSelectDateScreenView(input: ScreenInput<TodayTargetDateParams>) {
  const { navigation, screenProps } = input;
  const [model, state] = useScreenModel(() => new TodayTargetSelectDateScreen(navigation));
  const { language, theme } = screenProps;
  const { todayTargetTextColor, tabChooseTitleColor } = theme.theme.colorTheme;
  const monthTitle = ({ year, month }: Month) =>
    isChinese(language) ? `${year} 年 ${month + 1} 月` : `${englishMonth(month)},${year}`;
  return (
    <MonthList
      months={state.datas}
      monthTitle={monthTitle}
      rowHeight={74}
      renderDay={(day) => (
        <DayDisc
          day={day}
          todayColors={{ ground: todayTargetTextColor, ink: tabChooseTitleColor }}
          onPick={model.pick}
        >
          <TodayTargetCirleView
            datasource={state.shares[monthKey(day)]?.[day.day - 1]}
            circleSize={smallRings}
            isHideImage
          />
        </DayDisc>
      )}
      onPull={model._onLoadMoreBleData}
    />
  );
}

/** These titles are English in every language but Chinese. */
const englishMonth = (month: number) =>
  DateTimeChangeTool._onLanguageChangeMonths(month + 1, LanguageType.English);

TodayTargetSelectDateScreenView.navigationOptions = (input: ScreenInput): ScreenOptions => ({
  title: input.screenProps.language.strings('data_filter'),
});
