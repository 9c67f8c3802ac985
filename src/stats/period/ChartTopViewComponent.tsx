/*
 * Draws the header that statistics screens share and passes every tap on to the parent, which owns
 * the selected tab. A tap on a tab only reports its index. The highlight starts to slide once the
 * parent passes the new `dateSelectIndex` back. One animated value, counted in tab indexes, drives
 * both the position of the highlight and the text colours, so the two stay in step.
 */
import { useEffect, useState } from 'react';
import { Animated, Easing, type ImageSourcePropType, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { HeaderButton } from '../../app/navigation/ScreenHeader';
import { getSlideDuration } from '../../app/widgets/motion';
import { Text } from '../../app/widgets/Text';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { toastShort } from '../../app/widgets/toast';
import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { WINDOW_WIDTH } from '../../platform/windowSize';

export interface ChartTopViewComponentProps {
  /** Model of the watch whose records are shown. */
  pid?: string;
  /** Titles of the tabs. */
  dataList: readonly string[];
  /** Determines which button is shown at the right. */
  type?: 'heart' | 'blood_oxygen' | 'stress' | 'sleep';
  title: string;
  /** Index of the selected tab. */
  dateSelectIndex: number;
  /**
   * Added to the header's height and used as its top padding, so that the buttons start below the
   * status bar.
   */
  statusBarHeight?: number;
  onBackClick?: () => void;
  /**
   * Also called for the tab that is already selected, but not for a tap that follows another too
   * quickly.
   */
  onSelectClick?: (index: number) => void;
  /** Called for a tap on the title. Ignored on the heart rate screen. */
  onConfirmClick?: () => void;
  /** Called for the button that opens the setting for continuous monitoring. */
  onMoreClick?: () => void;
  /** Called for the button that opens the setting of the sleep goal. */
  onSettingClick?: () => void;
}

/** Height of the header below the status bar. */
export const statisticsHeaderHeight = 106;

/**
 * Created once, outside the components. A new component type on each render would make React
 * remount the text of the tabs.
 */
const AnimatedText = Animated.createAnimatedComponent(Text);

/**
 * The 30 are the margins of 15 on both sides of the tab bar. A window 390 wide gives tabs of 90.
 * The width is a quarter of the bar however many titles are passed, so fewer than four leave space
 * at the right.
 */
const tabWidth = (WINDOW_WIDTH - 30) / 4;
const MIN_TAP_INTERVAL_MS = 800;

/**
 * The header of statistics screens: a title between two buttons, and the tabs below. It covers the top of the screen's
 * content.
 */
export function ChartTopViewComponent(props: ChartTopViewComponentProps) {
  const { type, title, statusBarHeight = 0, onBackClick, onConfirmClick } = props;
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme, imageTheme } = theme.theme;
  // Without a tap handler the title is announced as a header instead of a button. The heart rate
  // screen gets no handler even if the parent passes one.
  const isTitlePressable = type !== 'heart' && onConfirmClick !== undefined;
  return (
    <View
      style={[
        styles.header,
        {
          height: statusBarHeight + statisticsHeaderHeight,
          paddingTop: statusBarHeight,
          backgroundColor: colorTheme.backGroundColor,
        },
      ]}
    >
      <View style={styles.row}>
        <HeaderButton
          image={imageTheme.navBackIcon}
          label={language.strings('last')}
          onPress={() => onBackClick?.()}
        />
        <Text
          numberOfLines={1}
          accessibilityRole={isTitlePressable ? 'button' : 'header'}
          onPress={isTitlePressable ? onConfirmClick : undefined}
          style={textTheme.navHeaderTitle}
        >
          {title}
        </Text>
        <RightButton {...props} />
      </View>
      <PeriodTabs {...props} />
    </View>
  );
}

/**
 * Chooses by `type`: heart rate, blood oxygen and stress get the button for more, and sleep gets
 * the settings button, but only for a watch that `isSecondWatchModel` accepts. Otherwise an empty
 * view takes the place.
 */
function RightButton({ type, pid, onMoreClick, onSettingClick }: ChartTopViewComponentProps) {
  const { theme, language } = useDynamicsContext();
  const { imageTheme } = theme.theme;
  // The callbacks are optional. A button without one is still shown, and a tap on it does nothing.
  const renderButton = (image: ImageSourcePropType, label: string, onPress?: () => void) => (
    <HeaderButton image={image} imageSize={24} label={label} onPress={() => onPress?.()} />
  );
  if (type && type !== 'sleep') {
    return renderButton(imageTheme.homeStaticMoreIcon, language.strings('more'), onMoreClick);
  }
  if (type === 'sleep' && isSecondWatchModel(pid)) {
    return (
      <View style={styles.settings}>
        {renderButton(imageTheme.flatListItemRightSettingIcon, language.strings('settings'), onSettingClick)}
      </View>
    );
  }
  // Keeps a third item in the row. With only two, `space-between` would push the title to the
  // right edge.
  return <View style={styles.noButton} />;
}

/**
 * Keeps no selection of its own: `dateSelectIndex` decides which tab is marked, and the animation
 * follows it.
 */
function PeriodTabs({ dataList, dateSelectIndex, onSelectClick }: ChartTopViewComponentProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  // The initialiser runs only once, so the same value lasts through all renders. It starts at the
  // selected index, so the highlight is in place at first and doesn't slide in from the left.
  const [highlightPosition] = useState(() => new Animated.Value(dateSelectIndex));
  // If the index changes during a slide, the new animation replaces the running one and goes on
  // from the current position.
  useEffect(() => {
    Animated.timing(highlightPosition, {
      toValue: dateSelectIndex,
      duration: getSlideDuration(200),
      easing: Easing.linear,
      // The native animation driver doesn't support text colours.
      useNativeDriver: false,
    }).start();
  }, [highlightPosition, dateSelectIndex]);

  const selectTab = (index: number) => {
    if (TouchFilter.filter(MIN_TAP_INTERVAL_MS)) {
      onSelectClick?.(index);
    } else {
      ConsoleLog._onConsoleLog(
        'ChartTopViewComponent',
        'a tap on a tab was ignored because it followed the previous one too quickly',
      );
      toastShort(language.strings('click_too_fast'));
    }
  };
  // Values beyond 1 are extrapolated in a straight line, so two points are enough for all tabs.
  // With tabs 90 wide, index 2 gives 180, and 1.5 during a slide gives 135.
  const translateX = highlightPosition.interpolate({ inputRange: [0, 1], outputRange: [0, tabWidth] });
  // Colours can only be interpolated as strings, while the colour type of a text style is wider.
  const normalColor = String(textTheme.tabNavCommonTitle.color);
  // Each tab mixes the two colours by its distance from the highlight: at 1.5, tabs 1 and 2 are
  // both halfway. Clamping keeps tabs more than one step away at the normal colour.
  const selectedColor = String(textTheme.tabNavChooseTitle1.color);
  /** Returns the animated text colour of a tab. It changes while the highlight slides to the tab. */
  const getTabColor = (index: number) =>
    highlightPosition.interpolate({
      inputRange: [index - 1, index, index + 1],
      outputRange: [normalColor, selectedColor, normalColor],
      extrapolate: 'clamp',
    });
  // The highlight comes first so that the titles are drawn over it. The animated colour comes last
  // in the text style so that it overrides the theme's. Titles serve as keys and must therefore
  // differ.
  return (
    <View accessibilityRole="tablist" style={[styles.tabs, { backgroundColor: colorTheme.backGroundColor1 }]}>
      <Animated.View
        style={[
          styles.highlight,
          { backgroundColor: colorTheme.dateChooseBackgroundColor, transform: [{ translateX }] },
        ]}
      />
      {dataList.map((title, index) => (
        <Pressable
          key={title}
          accessibilityRole="tab"
          aria-selected={index === dateSelectIndex}
          onPress={() => selectTab(index)}
          style={styles.tab}
        >
          <AnimatedText
            numberOfLines={1}
            style={[
              index === dateSelectIndex ? textTheme.tabNavChooseTitle1 : textTheme.tabNavCommonTitle,
              { color: getTabColor(index) },
            ]}
          >
            {title}
          </AnimatedText>
        </Pressable>
      ))}
    </View>
  );
}

/**
 * The row (44), the margin above the tabs (15) and the tabs (42) take up 101 of
 * `statisticsHeaderHeight`, which leaves 5 below. The highlight is 8 narrower than a tab and
 * starts at 4, so it has a gap of 4 on either side.
 */
const styles = StyleSheet.create({
  header: { position: 'absolute', top: 0, left: 0, right: 0, zIndex: 1 },
  row: {
    height: 44,
    marginLeft: 15,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  settings: { marginRight: 15 },
  noButton: { width: 56, height: 56 },
  tabs: { height: 42, marginTop: 15, marginHorizontal: 15, borderRadius: 30, flexDirection: 'row' },
  highlight: { position: 'absolute', top: 4, left: 4, width: tabWidth - 8, height: 34, borderRadius: 30 },
  tab: { width: tabWidth, paddingHorizontal: 8, alignItems: 'center', justifyContent: 'center' },
});
