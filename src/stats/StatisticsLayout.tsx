/*
 * Arranges a statistics screen around a model and its state, which the calling screen hands over
 * together with ready-made content. The model supplies the tabs, the callbacks and the type of
 * period, and the state supplies the selected tab and date. Headline, chart and details fade while
 * loading, but the period buttons do not. Since a result can still belong to the previous period,
 * the chart's identity follows the result instead of the selection.
 */
import { Fragment, type ReactNode } from 'react';
import { ScrollView, StatusBar, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDynamicsContext } from '../app/context/dynamics';
import { Text } from '../app/widgets/Text';
import { chartWidth } from './chart/StatisticsChart';
import { FadeWhileLoading } from './FadeWhileLoading';
import {
  ChartTopViewComponent,
  type ChartTopViewComponentProps,
  statisticsHeaderHeight,
} from './period/ChartTopViewComponent';
import { DateDisplayTextComponent } from './period/DateDisplayTextComponent';
import { DateType } from './period/DateType';
import type { StatisticsModel, StatisticsState } from './StatisticsModel';

type HeaderProps = Pick<
  ChartTopViewComponentProps,
  'title' | 'type' | 'pid' | 'onConfirmClick' | 'onMoreClick' | 'onSettingClick'
>;

interface StatisticsLayoutProps<Summary> extends HeaderProps {
  /**
   * Its callbacks go to the child components unbound, which works because they are arrow-function
   * properties. As ordinary methods they would lose `this`.
   */
  model: StatisticsModel<Summary>;
  state: StatisticsState<Summary>;
  /** The main value of the period. */
  headline: ReactNode;
  /** The content of the card above the period's name, `chartWidth` wide. */
  chart: ReactNode;
  children?: ReactNode;
}

/**
 * The layout of all statistics screens: header, main value, chart, buttons to change the period, and details. Its
 * content is faded while the selected period is loading.
 */
export function StatisticsLayout<Summary>(props: StatisticsLayoutProps<Summary>) {
  // Whatever is not taken out here goes to the header, so a new layout prop must be named here or
  // it ends up there too.
  const { model, state, headline, chart, children, ...headerProps } = props;
  const { theme, language } = useDynamicsContext();
  const { statusBarTheme, colorTheme, textTheme } = theme.theme;
  const { top, bottom } = useSafeAreaInsets();
  // While the 14th is loading, `result` may still hold `days 2024-05-15`, so the old chart stays
  // mounted. When the new result arrives, the key changes to `days 2024-05-14` and React mounts a
  // new chart. Loading the same period again keeps the key.
  const { isLoading, result } = state;
  /** Each period gets a new chart, without the label that the user has opened in the previous one. */
  const chartKey = result && `${result.period.condition} ${result.period.date}`;
  return (
    <View style={[styles.screen, { backgroundColor: colorTheme.backGroundColor }]}>
      <StatusBar translucent backgroundColor="transparent" barStyle={statusBarTheme} />
      <ChartTopViewComponent
        {...headerProps}
        dataList={model.tabs.map((tab) => language.strings(tab.titleKey))}
        dateSelectIndex={state.dateSelectIndex}
        statusBarHeight={top}
        onBackClick={model._backTo}
        onSelectClick={model._dateChangeSelect}
      />
      <ScrollView
        showsVerticalScrollIndicator={false}
        contentContainerStyle={{ paddingTop: top + statisticsHeaderHeight, paddingBottom: bottom + 30 }}
      >
        <FadeWhileLoading isLoading={isLoading}>{headline}</FadeWhileLoading>
        <View style={[styles.card, { backgroundColor: colorTheme.viewBackgroundColor2 }]}>
          <FadeWhileLoading isLoading={isLoading}>
            <Fragment key={chartKey}>{chart}</Fragment>
          </FadeWhileLoading>
          <View style={styles.navigator}>
            {model.dateType === DateType.dateType_all ? (
              <Text style={[textTheme.textTitle1, styles.total]}>{language.strings('total')}</Text>
            ) : (
              <DateDisplayTextComponent
                type={model.dateType}
                showDate={state.showDate}
                onPrevious={model.showPrevious}
                onNext={model.showNext}
                onOpenCalendar={model.openCalendar}
              />
            )}
          </View>
        </View>
        <FadeWhileLoading isLoading={isLoading}>{children}</FadeWhileLoading>
      </ScrollView>
    </View>
  );
}

/**
 * The navigator is positioned absolutely, so it adds no height to the card and lies over the top
 * of the chart's area.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  card: { width: chartWidth, alignSelf: 'center', borderRadius: 20, overflow: 'hidden' },
  navigator: { position: 'absolute', top: 0, left: 15 },
  total: { paddingVertical: 22 },
});
