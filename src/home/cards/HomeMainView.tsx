/*
 * Lays out the cards of the home tab below a firmware notice that can slide into view. Props flow
 * down to the cards, and a tap comes back through `onHomeClick` with its `HomeClickType`. Loading
 * is decided per card from `loadingCardData` and the time of its value, so a value that is already
 * there is not hidden by a running request. The notice stays mounted, and the panel of cards moves
 * over it by an animated offset.
 */
import { memo, type ReactNode, useEffect, useMemo, useState } from 'react';
import { Animated, Easing, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { getTabBottomPadding } from '../../app/theme/layoutSizes';
import { isBrowser } from '../../app/widgets/isBrowser';
import { getSlideDuration } from '../../app/widgets/motion';
import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import type { HomeCycleData } from '../../health/cycle/homeCycleData';
import { phone } from '../../platform/phone';
import type { IllustrationSlot } from '../../stats/daySlots';
import type { TodayTargetData } from '../../stats/goals/goals';
import type { SleepStage } from '../../stats/healthStatisticsTypes';
import { HomeClickType } from '../HomeClickType';
import type { DailyActivity, HomeCardValue, HomeExerciseData, HomeSleepData } from '../homeState';
import { type CardDataType, RecordType } from '../records/cardDataTypes';
import { CyclesCard } from './CyclesCard';
import { rowGap, rowWidth } from './cardSizes';
import { ExerciseCard } from './ExerciseCard';
import { FirmwareNotice } from './FirmwareNotice';
import { HeartRateCard } from './HeartRateCard';
import { SleepCard } from './SleepCard';
import { StressAndOxygenCard } from './StressAndOxygenCard';
import { TodayCard } from './TodayCard';
import { TrainLoadCard } from './TrainLoadCard';
import { VitalityScoreCard } from './VitalityScoreCard';

/** People outside this repository expect this export here. */
export { HomeClickType } from '../HomeClickType';

/**
 * `HomeMainView` is memoized and compares these props by reference. A changed list, set or record
 * must therefore arrive as a new object, or the cards will not render again.
 */
export interface HomeMainViewProps {
  /** Model of the watch whose records the cards show. */
  pid: string | number;
  /** Data that is still loading. Its cards are faded until they have a value. */
  loadingCardData: ReadonlySet<CardDataType>;
  todayCurrentValue: DailyActivity;
  todayTargetValue: TodayTargetData;
  /** Workouts, starting with the newest. */
  sportHistoryData: readonly HomeExerciseData[];
  /**
   * Used only if there is a workout; otherwise the training load card gets 0.
   */
  trainingLoad: number;
  bloodOxyData: HomeCardValue;
  stressData: HomeCardValue;
  heartRateData: HomeCardValue;
  heartRateIlluDetail: readonly IllustrationSlot[];
  /**
   * Its time is `middleOfNight`, which the loading check uses in place of `time`.
   */
  sleepData: HomeSleepData;
  sleepIlluDetail: readonly SleepStage[];
  vitalityScoreData: HomeCardValue;
  cycleData: HomeCycleData;
  otaNewVersion: string;
  otaNewDescription: string;
  /** 1 while the firmware notice is shown, otherwise 0. */
  updateAnimated: 0 | 1;
  /**
   * Optional: without it the cards still render and taps do nothing.
   */
  onHomeClick?: (clickType: HomeClickType) => void;
}

/** How far the cards move down to show the firmware notice. */
const noticeHeight = 88;

/** Shows the cards of the home tab. `onHomeClick` is called for every tap. */
export const HomeMainView = memo(function HomeMainView(props: HomeMainViewProps) {
  const { updateAnimated, onHomeClick } = props;
  const { colorTheme } = useDynamicsContext().theme.theme;
  // Created once and kept across renders. It starts at the current `updateAnimated`, so a notice
  // that is already due at the first render is shown without sliding in.
  const [noticeVisibility] = useState(() => new Animated.Value(updateAnimated));
  // Runs the slide whenever `updateAnimated` changes. Starting a new animation on the same value
  // stops the one in progress, so a quick change turns round from the current position.
  useEffect(() => {
    Animated.timing(noticeVisibility, {
      toValue: updateAnimated,
      duration: getSlideDuration(400),
      easing: Easing.linear,
      useNativeDriver: !isBrowser,
    }).start();
  }, [noticeVisibility, updateAnimated]);
  // At 0 the cards sit 88 higher, at 0.5 they sit 44 higher, and at 1 they are in their normal
  // place below the notice. Moving them by a transform leaves the layout alone, which the native
  // driver requires.
  const translateY = noticeVisibility.interpolate({ inputRange: [0, 1], outputRange: [-noticeHeight, 0] });
  return (
    <View>
      <FirmwareNotice
        version={props.otaNewVersion}
        releaseNotes={props.otaNewDescription}
        isVisible={updateAnimated === 1}
        onOpen={() => onHomeClick?.(HomeClickType.OtaPuchClickType)}
        onClose={() => onHomeClick?.(HomeClickType.OtaCloseClickType)}
      />
      <Animated.View
        style={[
          styles.panel,
          // The cards move up over the hidden notice. Remove the empty space that this leaves below them.
          updateAnimated === 0 && { marginBottom: -noticeHeight },
          { backgroundColor: colorTheme.backGroundColor, transform: [{ translateY }] },
        ]}
      >
        <TodayCard
          isLoading={isCardLoading(props, RecordType.steps, props.todayCurrentValue.time)}
          latestActivity={props.todayCurrentValue}
          goals={props.todayTargetValue}
          onHomeClick={onHomeClick}
        />
        <Cards {...props} />
      </Animated.View>
    </View>
  );
});

/** Whether a card has no value yet. The watch may have sent one before the cloud responds. */
const isCardLoading = (
  { loadingCardData }: HomeMainViewProps,
  dataType: CardDataType,
  time: number | undefined,
) => loadingCardData.has(dataType) && time === undefined;

/** Shows two cards per row. The second watch model has three more cards. */
function Cards(props: HomeMainViewProps) {
  const { onHomeClick } = props;
  // Keep the same handlers, so that a card renders again only when its own data changes.
  const clickHandlers = useMemo(() => createClickHandlers(onHomeClick), [onHomeClick]);
  // The list starts with the newest workout. For an empty list this is `undefined`, and the cards
  // below have to cope with that.
  const [workout] = props.sportHistoryData;
  // For cycle and training load no time is passed, so those cards count as loading for as long as
  // their type is in the set. A time of 0 counts as a value, as the check is for `undefined`.
  const isLoading = (dataType: CardDataType, time?: number) => isCardLoading(props, dataType, time);
  // Also decides whether the cycle, vitality score and training load cards are mounted at all, not
  // just hidden.
  const isSecondModel = isSecondWatchModel(props.pid);
  return (
    <>
      <Row>
        <ExerciseCard
          isLoading={isLoading(RecordType.workout, workout?.start)}
          workout={workout}
          onPress={clickHandlers.SportClickType}
        />
        <StressAndOxygenCard
          stress={props.stressData}
          isStressLoading={isLoading(RecordType.stress, props.stressData.time)}
          isOxygenLoading={isLoading(RecordType.bloodOxygen, props.bloodOxyData.time)}
          oxygen={props.bloodOxyData}
          onStressPress={clickHandlers.StressClickType}
          onOxygenPress={clickHandlers.OxygenClickType}
        />
      </Row>
      <Row>
        <HeartRateCard
          isLoading={isLoading(RecordType.heartRate, props.heartRateData.time)}
          latestHeartRate={props.heartRateData}
          hourlyRanges={props.heartRateIlluDetail}
          onPress={clickHandlers.HeartRateClickType}
        />
        <SleepCard
          isLoading={isLoading(RecordType.sleep, props.sleepData.middleOfNight)}
          night={props.sleepData}
          stages={props.sleepIlluDetail}
          onPress={clickHandlers.SleepClickType}
        />
      </Row>
      <Row>
        {isSecondModel && (
          <>
            <CyclesCard
              isLoading={isLoading('cycle')}
              cycle={props.cycleData}
              onPress={clickHandlers.CycleClickType}
            />
            <VitalityScoreCard
              isLoading={isLoading(RecordType.vitalityScore, props.vitalityScoreData.time)}
              score={props.vitalityScoreData}
              onPress={clickHandlers.VitalityScoreClickType}
            />
          </>
        )}
      </Row>
      <Row>
        {isSecondModel && (
          <TrainLoadCard
            isLoading={isLoading('training load')}
            trainingLoad={workout ? props.trainingLoad : 0}
            latestWorkoutStart={workout?.start}
            onPress={clickHandlers.TrainLoadClickType}
          />
        )}
      </Row>
    </>
  );
}

/**
 * Keyed by member name, so a misspelt handler such as `clickHandlers.SportClick` fails to compile.
 */
type ClickHandlers = Record<keyof typeof HomeClickType, () => void>;

/**
 * Builds one handler per member: the one named `SleepClickType` calls `onHomeClick` with
 * `HomeClickType.SleepClickType`. The cast is needed because `Object.fromEntries` loses the names
 * of the keys.
 */
const createClickHandlers = (onHomeClick: HomeMainViewProps['onHomeClick']): ClickHandlers =>
  Object.fromEntries(
    Object.entries(HomeClickType).map(([name, clickType]) => [name, () => onHomeClick?.(clickType)]),
  ) as ClickHandlers;

/**
 * With `space-between`, two cards sit at the outer edges of `rowWidth` and the space left over
 * becomes the gap between them. A single card stays at the start of the row.
 */
const Row = ({ children }: { children: ReactNode }) => <View style={styles.row}>{children}</View>;

/**
 * `getTabBottomPadding` is called once, when the module loads, so the padding does not follow
 * later changes of `phone`.
 */
const styles = StyleSheet.create({
  panel: { alignItems: 'center', gap: rowGap, paddingTop: 12, paddingBottom: getTabBottomPadding(phone) },
  row: { width: rowWidth, flexDirection: 'row', justifyContent: 'space-between' },
});
