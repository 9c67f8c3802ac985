/*
 * Draws the calendar in which the user picks a day, with small goal rings on each day. The model
 * grows the list of months and stores the loaded progress by month, and a tap on a day goes back
 * to the model.
 */
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { DayButton } from '../calendar/DayButton';
import { MonthList } from '../calendar/MonthList';
import { getMonthKey } from '../calendar/monthGrid';
import { TodayTargetCirleView } from './TodayTargetCirleView';
import { type TodayTargetDateParams, TodayTargetSelectDateScreen } from './TodayTargetSelectDateScreen';
import { smallRingSizes } from './WeekStrip';

export function TodayTargetSelectDateScreenView(props: ScreenComponentProps<TodayTargetDateParams>) {
  const { navigation, screenProps } = props;
  const [model, state] = useScreenModel(() => new TodayTargetSelectDateScreen(navigation));
  const { todayTargetTextColor, tabChooseTitleColor } = screenProps.theme.theme.colorTheme;
  // A month's progress starts with its first day at index 0, so the 5th reads index 4. Until the
  // month has loaded, the lookup gives `undefined` instead of failing, and the day is still shown.
  return (
    <MonthList
      months={state.datas}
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

TodayTargetSelectDateScreenView.navigationOptions = (props: ScreenComponentProps): ScreenOptions => ({
  title: props.screenProps.language.strings('data_filter'),
});
