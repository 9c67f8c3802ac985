/*
 * Frames the content that a page passes in with a header, a scrolling body and buttons to change
 * the period. User actions go to the model's callbacks, and the page draws the state it receives.
 * Headline, chart and details share one animated opacity, so they fade in step, while the period
 * buttons in the card stay fully visible.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { Animated, ScrollView, StatusBar, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDynamicsContext } from '../app/context/dynamics';
import { inBrowser } from '../app/widgets/inBrowser';
import { Text } from '../app/widgets/Text';
import { chartWidth } from './chart/StatisticsChart';
import {
  ChartTopViewComponent,
  type ChartTopViewComponentProps,
  headerHeight,
} from './period/ChartTopViewComponent';
import { DateDisplayTextComponent } from './period/DateDisplayTextComponent';
import { DateType } from './period/DateType';
import type { StatisticsModel, StatisticsState } from './StatisticsModel';

/**
 * The header props that a page chooses itself. `StatisticsPage` fills in the tabs, the selected
 * index, the status bar height and the callbacks for going back and selecting a tab.
 */
type HeaderProps = Pick<
  ChartTopViewComponentProps,
  'title' | 'type' | 'pid' | 'onConfirmClick' | 'onMoreClick' | 'onSettingClick'
>;

interface StatisticsPageProps<Figures> extends HeaderProps {
  model: StatisticsModel<Figures>;
  state: StatisticsState<Figures>;
  /** The value that the period comes down to. */
  headline: ReactNode;
  /** What the card with the navigator shows, `chartWidth` wide. */
  chart: ReactNode;
  children?: ReactNode;
}

/** The frame of every statistics page. What is of another period than the chosen one looks faint. */
export function StatisticsPage<Figures>(props: StatisticsPageProps<Figures>) {
  const { model, state, headline, chart, children, ...header } = props;
  const { theme, language } = useDynamicsContext();
  const { statusBarTheme, colorTheme, textTheme } = theme.theme;
  const { top, bottom } = useSafeAreaInsets();
  const opacity = useOpacity(state.isWaiting ? 0.3 : 1);
  // The header comes after the scroll view, so it is drawn above content that scrolls beneath it.
  // The top padding, safe area plus `headerHeight`, keeps the headline clear of it at rest.
  return (
    <View style={[styles.page, { backgroundColor: colorTheme.backGroundColor }]}>
      <StatusBar translucent backgroundColor="transparent" barStyle={statusBarTheme} />
      <ScrollView
        showsVerticalScrollIndicator={false}
        contentContainerStyle={{ paddingTop: top + headerHeight, paddingBottom: bottom + 30 }}
      >
        <Animated.View style={{ opacity }}>{headline}</Animated.View>
        <View style={[styles.card, { backgroundColor: colorTheme.viewBackgroundColor2 }]}>
          <Animated.View style={{ opacity }}>{chart}</Animated.View>
          <View style={styles.navigator}>
            {model.dateType === DateType.dateType_all ? (
              <Text style={[textTheme.textTitle1, styles.wholeTime]}>{language.strings('total')}</Text>
            ) : (
              <DateDisplayTextComponent
                type={model.dateType}
                showDate={state.showDate}
                onPrevious={model.showPrevious}
                onNext={model.showNext}
                onPick={model.pickDate}
              />
            )}
          </View>
        </View>
        <Animated.View style={{ opacity }}>{children}</Animated.View>
      </ScrollView>
      <ChartTopViewComponent
        {...header}
        dataList={model.tabs.map((tab) => language.strings(tab.title))}
        dateSelectIndex={state.dateSelectIndex}
        statusBarHeight={top}
        onBackClick={model._backTo}
        onSelectClick={model._dateChangeSelect}
      />
    </View>
  );
}

/** Moves there softly: an answer that comes at once makes nothing flicker. */
function useOpacity(toValue: number): Animated.Value {
  // The initializer runs once, so later renders get the same animated value. It starts at the
  // target, so nothing fades when the page first appears.
  const [opacity] = useState(() => new Animated.Value(toValue));
  // A new animation on the same value replaces the running one and continues from the current
  // opacity. If the target returns to 1 after 50 of the 200 ms, the content has faded only partly
  // and recovers from there.
  useEffect(() => {
    Animated.timing(opacity, { toValue, duration: 200, useNativeDriver: !inBrowser }).start();
  }, [opacity, toValue]);
  return opacity;
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  card: { width: chartWidth, alignSelf: 'center', borderRadius: 20, overflow: 'hidden' },
  navigator: { position: 'absolute', top: 0, left: 15 },
  wholeTime: { paddingVertical: 22 },
});
