/*
 * Renders the screen on which the user picks a workout target and starts the workout.
 * `ExerciseTargetSet` owns the state: the tabs and the picker report a choice to it, and the
 * changed target comes back as props for the tabs, the picker and the text on the start button.
 * The picker is a dialog component on Android and a wheel elsewhere. If something prevents the
 * start, the model sets `blocker`, which is handed to the dialogs at the end of the page.
 */
import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { getTextFontSize } from '../../app/widgets/getTextFontSize';
import { Page } from '../../app/widgets/Page';
import { DataType, TargetChooseDialog } from '../../app/widgets/TargetChooseDialog';
import { Text } from '../../app/widgets/Text';
import { WheelGroup } from '../../app/widgets/WheelGroup';
import { iosWheelStyle } from '../../app/widgets/wheelStyles';
import type { TranslationKey } from '../../i18n/registers';
import { phone } from '../../platform/phone';
import { _onMillennialsChangeNumber, _onNumberWithCommas } from '../../platform/texts';
import { WINDOW_WIDTH } from '../../platform/windowSize';
import type { WorkoutOptions, WorkoutTarget } from '../run/WorkoutModel';
import { SetTargetType } from '../SetTargetType';
import { BlockerDialogs } from '../start/BlockerDialogs';
import { ExerciseTargetSet } from './ExerciseTargetSet';
import { formatTarget, getTargetOptions, getTargetUnitKey } from './targetFormats';
import { getTargetValue } from './targetStorage';

/**
 * Order in which the tabs are laid out. Their translated titles are measured together for the font
 * size, so a further tab leaves less room for the others.
 */
const TARGET_TYPE_TABS: readonly [SetTargetType, TranslationKey][] = [
  [SetTargetType.noTarget, 'noTarget'],
  [SetTargetType.distanceTarget, 'distance'],
  [SetTargetType.timeTarget, 'target_duration'],
  [SetTargetType.caloryTarget, 'kcal'],
];

/** Lets the user set a target for the next workouts. */
export function ExerciseTargetSetView({ navigation }: ScreenComponentProps<WorkoutOptions>) {
  const [model, { target, blocker }] = useScreenModel(() => new ExerciseTargetSet(navigation));
  // Stays empty until the stored target has loaded, so that the picker first mounts with the
  // user's own value. A start button would have no effect before that, because the model ignores
  // it without a target.
  if (!target) return <Page>{null}</Page>;
  const { topSelectType } = target;
  // The picker's key is the target type, so switching from distance to time, for example, mounts a
  // new picker instead of reusing one that was set up with the distance value.
  return (
    <Page isScrollable={false} footer={<StartButton target={target} onPress={model.startWorkout} />}>
      <TargetTypeTabs selected={topSelectType} onSelect={model.selectTargetType} />
      <View style={styles.middle}>
        {topSelectType === SetTargetType.noTarget ? (
          <NoTargetMessage />
        ) : (
          <TargetValuePicker
            key={topSelectType}
            targetType={topSelectType}
            value={getTargetValue(target)}
            onSelect={model.selectTargetValue}
          />
        )}
      </View>
      <BlockerDialogs blocker={blocker} onClose={model.closeDialog} />
    </Page>
  );
}

ExerciseTargetSetView.navigationOptions = ({
  screenProps,
}: ScreenComponentProps<WorkoutOptions>): ScreenOptions => ({
  title: screenProps.language.strings('Target_settings'),
});

interface TargetTypeTabsProps {
  selected: SetTargetType;
  onSelect: (targetType: SetTargetType) => void;
}

function TargetTypeTabs({ selected, onSelect }: TargetTypeTabsProps) {
  const { theme, language } = useDynamicsContext();
  const { textTheme, colorTheme } = theme.theme;
  const tabs = TARGET_TYPE_TABS.map(
    ([targetType, titleKey]) => [targetType, language.strings(titleKey)] as const,
  );
  // One size is computed from all titles joined, so that the tabs look alike and share a single
  // row. The padding on both sides of each tab isn't available for text: with four tabs, 2 * 4 * 4
  // = 32 is taken off the window width.
  const allTitles = tabs.map(([, title]) => title).join('');
  const fontSize = getTextFontSize(
    allTitles,
    textTheme.textTitle15,
    WINDOW_WIDTH - 2 * TAB_PADDING * tabs.length,
  );
  return (
    <View accessibilityRole="tablist" style={styles.tabs}>
      {tabs.map(([targetType, title]) => {
        const isSelected = targetType === selected;
        // Shared by the title and the mark below it. The mark of an unselected tab has no
        // background but keeps its size, so the titles don't move when the selection changes.
        const color = isSelected ? colorTheme.tabNavTitleChooseColor : colorTheme.placeholderTextColorColor;
        return (
          <Pressable
            key={targetType}
            accessibilityRole="tab"
            aria-selected={isSelected}
            onPress={() => onSelect(targetType)}
            style={styles.tab}
          >
            <Text numberOfLines={1} style={[textTheme.textTitle15, { color, fontSize }]}>
              {title}
            </Text>
            <View style={[styles.mark, isSelected && { backgroundColor: color }]} />
          </Pressable>
        );
      })}
    </View>
  );
}

function NoTargetMessage() {
  const { theme, language } = useDynamicsContext();
  return (
    <View style={styles.empty}>
      <Image source={theme.theme.imageTheme.flatListExerciseTargetEmptyIcon} style={styles.emptyIcon} />
      <Text style={theme.theme.textTheme.flatListEmptyTitle}>{language.strings('noTarget')}</Text>
    </View>
  );
}

/** The type of value that the Android picker shows for each type of target. */
const DATA_TYPES = {
  [SetTargetType.distanceTarget]: DataType.DATA_KILO,
  [SetTargetType.timeTarget]: DataType.DATA_HOUR,
  [SetTargetType.caloryTarget]: DataType.DATA_KCAL,
} as const;

interface TargetValuePickerProps {
  /**
   * `noTarget` is excluded because it has no entry in `DATA_TYPES` and no value to pick. The
   * screen shows `NoTargetMessage` for it instead.
   */
  targetType: Exclude<SetTargetType, typeof SetTargetType.noTarget>;
  value: string;
  onSelect: (value: string) => void;
}

/**
 * The model expects values as texts in the stored format, such as '1,000'. The Android dialog gets
 * a converted value, so its selection passes through `_onNumberWithCommas` on the way back. The
 * wheel needs no conversion, because its rows from `getTargetOptions` are already in that format.
 */
function TargetValuePicker({ targetType, value, onSelect }: TargetValuePickerProps) {
  const unit = useDynamicsContext().language.strings(getTargetUnitKey(targetType));
  return (
    <View style={styles.wheel}>
      {phone.os === 'android' ? (
        <TargetChooseDialog
          type={DATA_TYPES[targetType]}
          unit={unit}
          currentValue={_onMillennialsChangeNumber(value)}
          sureFunc={(selectedValue) => onSelect(_onNumberWithCommas(selectedValue))}
        />
      ) : (
        <WheelGroup
          {...iosWheelStyle}
          wheels={[{ rows: getTargetOptions(targetType), initialValue: value, unit }]}
          onChange={onSelect}
          onSelect={onSelect}
        />
      )}
    </View>
  );
}

/**
 * Shows the current target below the title, so the text follows the picker. The button has no
 * disabled state: the model ignores further taps while a start is in progress.
 */
function StartButton({ target, onPress }: { target: WorkoutTarget; onPress: () => void }) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { strings } = language;
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      style={({ pressed }) => [
        styles.start,
        { backgroundColor: colorTheme.accentColor },
        pressed && styles.pressed,
      ]}
    >
      <Text style={textTheme.buttonStartSportTitle}>{strings('startexecise')}</Text>
      <Text style={textTheme.buttonStartSportTargetTitle}>{formatTarget(target, strings)}</Text>
    </Pressable>
  );
}

/**
 * Used by the style of a tab and by the font size calculation in `TargetTypeTabs`, which must
 * agree. The component can refer to it from further up because it runs only after the whole module
 * has been evaluated.
 */
const TAB_PADDING = 4;

const styles = StyleSheet.create({
  tabs: { flexDirection: 'row', justifyContent: 'space-evenly' },
  tab: {
    minHeight: 44,
    flexShrink: 1,
    paddingHorizontal: TAB_PADDING,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
  },
  mark: { width: 20, height: 3 },
  middle: { flex: 1, justifyContent: 'center' },
  empty: { alignItems: 'center', gap: 20 },
  emptyIcon: { width: 74, height: 74 },
  wheel: { marginHorizontal: 20 },
  start: {
    height: 88,
    marginHorizontal: 20,
    marginBottom: 12,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: { opacity: 0.7 },
});
