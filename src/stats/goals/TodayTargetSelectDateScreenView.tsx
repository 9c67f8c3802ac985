import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { DateTimeChangeTool, LanguageType } from '../../platform/DateTimeChangeTool';
import { DayButton } from '../calendar/DayButton';
import { MonthList } from '../calendar/MonthList';
import { getMonthKey, type Month } from '../calendar/monthGrid';
import { isChinese } from '../period/periods';
import { TodayTargetCirleView } from './TodayTargetCirleView';
import { type TodayTargetDateParams, TodayTargetSelectDateScreen } from './TodayTargetSelectDateScreen';
import { smallRingSizes } from './WeekStrip';

export function TodayTargetSelectDateScreenView(props: ScreenComponentProps<TodayTargetDateParams>) {
  const { navigation, screenProps } = props;
  const [model, state] = useScreenModel(() => new TodayTargetSelectDateScreen(navigation));
  const { language, theme } = screenProps;
  const { todayTargetTextColor, tabChooseTitleColor } = theme.theme.colorTheme;
  const formatMonth = ({ year, month }: Month) =>
    isChinese(language) ? `${year} 年 ${month + 1} 月` : `${getEnglishMonthName(month)},${year}`;
  return (
    <MonthList
      months={state.datas}
      formatMonth={formatMonth}
      rowHeight={74}
      renderDay={(day) => (
        <DayButton
          day={day}
          todayColors={{ background: todayTargetTextColor, text: tabChooseTitleColor }}
          onSelect={model.selectDay}
        >
          <TodayTargetCirleView
            datasource={state.progressByMonth[getMonthKey(day)]?.[day.day - 1]}
            circleSize={smallRingSizes}
            isHideImage
          />
        </DayButton>
      )}
      onLoadMore={model._onLoadMoreBleData}
    />
  );
}

/** The titles of the months are in English for all languages except Chinese. */
const getEnglishMonthName = (month: number) =>
  DateTimeChangeTool._onLanguageChangeMonths(month + 1, LanguageType.English);

TodayTargetSelectDateScreenView.navigationOptions = (props: ScreenComponentProps): ScreenOptions => ({
  title: props.screenProps.language.strings('data_filter'),
});
