/*
 * Draws the start tab from the state of ExerciseMainScreen and passes taps back to its methods;
 * the components here decide nothing about workouts themselves. The map lies at the back and fills
 * the screen, with the header, the sports and the start row laid out above it. The selected index
 * is the link between the parts: it marks the sport in the selector and gives the start button its
 * second line.
 */
import { useState } from 'react';
import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { getTabBarLayout } from '../../app/theme/layoutSizes';
import { getTextFontSize } from '../../app/widgets/getTextFontSize';
import { HorizontalScroll } from '../../app/widgets/HorizontalScroll';
import { MapView } from '../../app/widgets/map/MapView';
import { Text } from '../../app/widgets/Text';
import type { GpsPosition } from '../../device/GpsCorrector';
import { phone } from '../../platform/phone';
import type { WorkoutTarget } from '../run/WorkoutModel';
import { formatTarget } from '../target/targetFormats';
import { BlockerDialogs } from './BlockerDialogs';
import { ExerciseMainScreen } from './ExerciseMainScreen';
import { SELECTABLE_SPORTS } from './selectableSports';

/** Shows the user's position on a map, the available sports, and the button to start a workout. */
export function ExerciseMainScreenView({ navigation, screenProps }: ScreenComponentProps) {
  const { languageId } = screenProps.language;
  // The language is passed only when the model is built, and the model uses it to look for a
  // voice.
  const [model, state] = useScreenModel(() => new ExerciseMainScreen(navigation, languageId));
  const { colorTheme } = screenProps.theme.theme;
  // Later siblings are drawn over earlier ones, so the map has to come first. It is left out until
  // a position is known, and then stays, as the model never sets the position back to undefined.
  return (
    <View style={[styles.screen, { backgroundColor: colorTheme.backGroundColor }]}>
      {state.localPoint && <LocationMap position={state.localPoint} />}
      <Header onOpenSettings={model.openSettings} />
      <SportSelector selectedIndex={state.topSelectIndex} onSelect={model.selectSport} />
      <View style={styles.spacer} />
      <StartRow model={model} topSelectIndex={state.topSelectIndex} target={state.target} />
      <BlockerDialogs blocker={state.blocker} onClose={model.closeDialog} />
    </View>
  );
}

ExerciseMainScreenView.navigationOptions = ({ screenProps }: ScreenComponentProps): ScreenOptions => ({
  title: screenProps.language.strings('execise'),
  header: false,
});

function LocationMap({ position }: { position: GpsPosition }) {
  const { top } = useSafeAreaInsets();
  // The map is mounted but fully transparent until it reports that it has loaded, so the plain
  // background shows instead of a half-drawn map. It has to be mounted to load at all.
  const [isLoaded, setLoaded] = useState(false);
  return (
    <MapView
      center={position}
      followedPosition={position}
      markers={[{ type: 'position', position }]}
      topInset={top}
      onLoaded={() => setLoaded(true)}
      style={[StyleSheet.absoluteFill, { opacity: isLoaded ? 1 : 0 }]}
    />
  );
}

function Header({ onOpenSettings }: { onOpenSettings: () => void }) {
  const { theme, language } = useDynamicsContext();
  const { textTheme, imageTheme } = theme.theme;
  // The map reaches up to the screen's edge, so the header itself keeps clear of the status bar or
  // notch.
  const { top } = useSafeAreaInsets();
  // The settings button is positioned absolutely, so it doesn't push the title off centre. Its
  // 28-point icon with a hitSlop of 8 on each side gives a touch area of 44 points.
  return (
    <View style={[styles.header, { marginTop: top + 5 }]}>
      <Text accessibilityRole="header" style={textTheme.navHeaderTitle}>
        {language.strings('execise')}
      </Text>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={language.strings('settings')}
        hitSlop={8}
        onPress={onOpenSettings}
        style={styles.settings}
      >
        <Image source={imageTheme.exerciseSetting} style={styles.settingsIcon} />
      </Pressable>
    </View>
  );
}

function SportSelector({
  selectedIndex,
  onSelect,
}: {
  selectedIndex: number;
  onSelect: (index: number) => void;
}) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme, textTheme } = theme.theme;
  // The sports form a radio group for screen readers, with exactly one choice. The chips are 40
  // points high, and a hitSlop of 2 makes that 44; with a gap of 8 between them, the enlarged
  // areas of neighbours don't overlap.
  return (
    <HorizontalScroll
      accessibilityRole="radiogroup"
      style={styles.sports}
      contentContainerStyle={styles.sportRow}
    >
      {SELECTABLE_SPORTS.map(({ titleKey, key, iconKeys: [selectedIconKey, defaultIconKey] }, index) => {
        // Colours and icon both follow from this one comparison. Each sport brings two icon keys,
        // the first for the selected state.
        const isSelected = index === selectedIndex;
        const backgroundColor = isSelected
          ? colorTheme.tabChooseBackgroundColor
          : colorTheme.tabCommonBackgroundColor;
        const color = isSelected ? colorTheme.tabChooseTitleColor : colorTheme.tabCommonTitleColor;
        return (
          <Pressable
            key={key}
            accessibilityRole="radio"
            aria-checked={isSelected}
            hitSlop={2}
            onPress={() => onSelect(index)}
            style={[styles.sport, { backgroundColor }]}
          >
            <Image
              source={imageTheme[isSelected ? selectedIconKey : defaultIconKey]}
              style={styles.sportIcon}
            />
            <Text style={[textTheme.textTitle1, { color }]}>{language.strings(titleKey)}</Text>
          </Pressable>
        );
      })}
    </HorizontalScroll>
  );
}

interface StartRowProps {
  model: ExerciseMainScreen;
  topSelectIndex: number;
  target: WorkoutTarget;
}

function StartRow({ model, topSelectIndex, target }: StartRowProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme, textTheme } = theme.theme;
  const { strings } = language;
  // The start row is as wide as the tab bar and floats above it: its lower edge lies 12 points
  // over the bar's top, which is the bar's height plus its distance from the bottom.
  const { height, bottom, width } = getTabBarLayout(phone);
  // The same fallback as in the model's options, so button and workout name the same sport.
  const { titleKey = 'outdoor_walking' } = SELECTABLE_SPORTS[topSelectIndex] ?? {};
  // The line break puts label and value on separate lines of the round button, such as "Goal" over
  // "1,200Kcal".
  const targetText = formatTarget(target, strings, '\n');
  // The second line alone, here "1,200Kcal". A text without a line break has no second line and
  // gives an empty string.
  const targetValue = targetText.split('\n')[1] ?? '';
  // The size is worked out from the value and the button's width, and applied to both lines. It
  // stands last in the style list below, so it overrides the size from the theme.
  const targetFontSize = getTextFontSize(targetValue, textTheme.textTitle1, TARGET_BUTTON_SIZE);
  return (
    <View style={[styles.startRow, { width, marginBottom: height + bottom + 12 }]}>
      <Pressable
        accessibilityRole="button"
        onPress={model.startWorkout}
        style={({ pressed }) => [
          styles.start,
          { backgroundColor: colorTheme.accentColor },
          pressed && styles.pressed,
        ]}
      >
        <Text style={textTheme.buttonStartSportTitle}>{strings('startexecise')}</Text>
        <Text style={textTheme.buttonStartSportTargetTitle}>{strings(titleKey)}</Text>
      </Pressable>
      <Pressable
        accessibilityRole="button"
        onPress={model.openTargetScreen}
        style={({ pressed }) => [styles.target, pressed && styles.pressed]}
      >
        <Image source={imageTheme.exerciseTargets} style={styles.targetIcon} />
        <Text
          numberOfLines={2}
          style={[textTheme.textTitle1, styles.targetText, { fontSize: targetFontSize }]}
        >
          {targetText}
        </Text>
      </Pressable>
    </View>
  );
}

/**
 * Must stay above the styles, which read it as soon as the module is loaded. StartRow may stand
 * before it, because it reads the value only when it is rendered.
 */
const TARGET_BUTTON_SIZE = 88;

/**
 * The spacer takes the free height and so pushes the start row down, while its pointerEvents let
 * touches through to the map. In the target button the icon fills the 88-point square behind the
 * text. Two lines of 16 points above a padding of 8 begin 48 points from the top (88 - 8 - 32), so
 * a change of the line height or the padding moves the text against the icon.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  header: { height: 28, alignItems: 'center', justifyContent: 'center' },
  settings: { position: 'absolute', right: 20 },
  settingsIcon: { width: 28, height: 28 },
  sports: { flexGrow: 0, marginTop: 24 },
  sportRow: { paddingHorizontal: 20, gap: 8 },
  sport: {
    height: 40,
    borderRadius: 20,
    paddingHorizontal: 16,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
  },
  sportIcon: { width: 20, height: 20 },
  spacer: { flex: 1, pointerEvents: 'none' },
  startRow: { height: TARGET_BUTTON_SIZE, alignSelf: 'center', flexDirection: 'row', gap: 5 },
  start: { flex: 1, borderRadius: 20, alignItems: 'center', justifyContent: 'center' },
  target: {
    width: TARGET_BUTTON_SIZE,
    height: TARGET_BUTTON_SIZE,
    justifyContent: 'flex-end',
    paddingBottom: 8,
  },
  targetIcon: { position: 'absolute', top: 0, width: TARGET_BUTTON_SIZE, height: TARGET_BUTTON_SIZE },
  // Without a fixed line height, tall letters such as Arabic ones would cover the icon.
  targetText: { lineHeight: 16, textAlign: 'center' },
  pressed: { opacity: 0.7 },
});
