import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { Page } from '../../app/widgets/Page';
import { DataType, TargetChooseDialog } from '../../app/widgets/TargetChooseDialog';
import { Text } from '../../app/widgets/Text';
import { WheelGroup } from '../../app/widgets/WheelGroup';
import { nativeWheel } from '../../app/widgets/wheelLooks';
import type { TranslationKey } from '../../i18n/registers';
import { phone } from '../../platform/phone';
import { _onMillennialsChangeNumber, _onNumberWithCommas } from '../../platform/texts';
import type { WorkoutChoice, WorkoutTarget } from '../run/ExerciseCore';
import { SetTargetType } from '../SetTargetType';
import { ObstacleDialogs } from '../start/ObstacleDialogs';
import { ExerciseTargetSet } from './ExerciseTargetSet';
import { targetValue } from './storedTarget';
import { targetChoices, targetText, targetUnit } from './targetText';

const KINDS: readonly [SetTargetType, TranslationKey][] = [
  [SetTargetType.noTarget, 'noTarget'],
  [SetTargetType.distanceTarget, 'distance'],
  [SetTargetType.timeTarget, 'target_duration'],
  [SetTargetType.caloryTarget, 'kcal'],
];

/** What the next workouts are to reach. */
export function ExerciseTargetSetView({ navigation }: ScreenInput<WorkoutChoice>) {
  const [model, { target, obstacle }] = useScreenModel(() => new ExerciseTargetSet(navigation));
  if (!target) return <Page>{null}</Page>;
  const { topSelectType } = target;
  return (
    <Page isScrolled={false} foot={<StartButton target={target} onPress={model.start} />}>
      <Kinds chosen={topSelectType} onChoose={model.chooseKind} />
      <View style={styles.middle}>
        {topSelectType === SetTargetType.noTarget ? (
          <NoTarget />
        ) : (
          <ValueWheel
            key={topSelectType}
            kind={topSelectType}
            value={targetValue(target)}
            onChoose={model.chooseValue}
          />
        )}
      </View>
      <ObstacleDialogs obstacle={obstacle} onClose={model.closeDialog} />
    </Page>
  );
}

ExerciseTargetSetView.navigationOptions = ({ screenProps }: ScreenInput<WorkoutChoice>): ScreenOptions => ({
  title: screenProps.language.strings('Target_settings'),
});

interface KindsProps {
  chosen: SetTargetType;
  onChoose: (kind: SetTargetType) => void;
}

function Kinds({ chosen, onChoose }: KindsProps) {
  const { theme, language } = useDynamicsContext();
  const { textTheme, colorTheme } = theme.theme;
  return (
    <View accessibilityRole="tablist" style={styles.kinds}>
      {KINDS.map(([kind, title]) => {
        const isChosen = kind === chosen;
        const color = isChosen ? colorTheme.tabNavTitleChooseColor : colorTheme.placeholderTextColorColor;
        return (
          <Pressable
            key={kind}
            accessibilityRole="tab"
            aria-selected={isChosen}
            onPress={() => onChoose(kind)}
            style={styles.kind}
          >
            <Text numberOfLines={1} style={[textTheme.textTitle15, { color }]}>
              {language.strings(title)}
            </Text>
            <View style={[styles.mark, isChosen && { backgroundColor: color }]} />
          </Pressable>
        );
      })}
    </View>
  );
}

function NoTarget() {
  const { theme, language } = useDynamicsContext();
  return (
    <View style={styles.empty}>
      <Image source={theme.theme.imageTheme.flatListExerciseTargetEmptyIcon} style={styles.emptyIcon} />
      <Text style={theme.theme.textTheme.flatListEmptyTitle}>{language.strings('noTarget')}</Text>
    </View>
  );
}

const DIALOG_TYPES = {
  [SetTargetType.distanceTarget]: DataType.DATA_KILO,
  [SetTargetType.timeTarget]: DataType.DATA_HOUR,
  [SetTargetType.caloryTarget]: DataType.DATA_KCAL,
} as const;

interface ValueWheelProps {
  kind: Exclude<SetTargetType, typeof SetTargetType.noTarget>;
  value: string;
  onChoose: (value: string) => void;
}

function ValueWheel({ kind, value, onChoose }: ValueWheelProps) {
  const unit = useDynamicsContext().language.strings(targetUnit(kind));
  return (
    <View style={styles.wheel}>
      {phone.kind === 'android' ? (
        <TargetChooseDialog
          type={DIALOG_TYPES[kind]}
          unit={unit}
          currentValue={_onMillennialsChangeNumber(value)}
          sureFunc={(chosen) => onChoose(_onNumberWithCommas(chosen))}
        />
      ) : (
        <WheelGroup
          {...nativeWheel}
          wheels={[{ rows: targetChoices(kind), start: value, unit }]}
          onTurn={onChoose}
          onChoose={onChoose}
        />
      )}
    </View>
  );
}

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
      <Text style={textTheme.buttonStartSportTargetTitle}>{targetText(target, strings)}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  kinds: { flexDirection: 'row', justifyContent: 'space-evenly' },
  kind: {
    minHeight: 44,
    flexShrink: 1,
    paddingHorizontal: 8,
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
