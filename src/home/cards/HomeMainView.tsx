import { memo, type ReactNode, useEffect, useMemo, useState } from 'react';
import { Animated, Easing, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { spaceBelowTab } from '../../app/theme/measures';
import { isBrowser } from '../../app/widgets/isBrowser';
import { getSlideDuration } from '../../app/widgets/motion';
import { WatchAppearanceType } from '../../device/enumerations';
import type { HomeCycleData } from '../../health/cycle/cycleRecord';
import { phone } from '../../platform/phone';
import type { IllustrationSlot } from '../../stats/daySlots';
import type { SleepStage } from '../../stats/functionStatistics';
import type { TodayTargetData } from '../../stats/goals/goals';
import { HomeClickType } from '../HomeClickType';
import type { HomeActivity, HomeCardValue, HomeExerciseData, HomeSleepData } from '../homeState';
import { allLists, CardFunction, type HomeList } from '../records/cardFunctions';
import { CyclesCard } from './CyclesCard';
import { ExerciseCard } from './ExerciseCard';
import { FirmwareNotice } from './FirmwareNotice';
import { HeartRateCard } from './HeartRateCard';
import { blockWidth, rowGap } from './measures';
import { SleepCard } from './SleepCard';
import { StressAndOxygen } from './StressAndOxygen';
import { TodayBlock } from './TodayBlock';
import { TrainLoadCard } from './TrainLoadCard';
import { VitalityScoreCard } from './VitalityScoreCard';

export { HomeClickType } from '../HomeClickType';

export interface HomeMainViewProps {
  /** The model of the watch whose records are shown. */
  pid: string | number;
  /** The lists of which nobody has told yet: their cards stand faint. */
  awaited: ReadonlySet<HomeList>;
  todayCurrentValue: HomeActivity;
  todayTargetValue: TodayTargetData;
  /** The newest workout first. */
  sportHistoryData: readonly HomeExerciseData[];
  trainingLoad: number;
  bloodOxyData: HomeCardValue;
  stressData: HomeCardValue;
  heartRateData: HomeCardValue;
  heartRateIlluDetail: readonly IllustrationSlot[];
  sleepData: HomeSleepData;
  sleepIlluDetail: readonly SleepStage[];
  vitalityScoreData: HomeCardValue;
  cycleData: HomeCycleData;
  otaNewVersion: string;
  otaNewDescription: string;
  /** 1 while the firmware notice is to be seen. */
  updateAnimated: 0 | 1;
  onHomeClick?: (clickType: HomeClickType) => void;
}

/** How far the cards move down to uncover the firmware notice. */
const noticeSpace = 88;

/** The day at a glance. Every tap goes to the home tab. */
export const HomeMainView = memo(function HomeMainView(props: HomeMainViewProps) {
  const { updateAnimated, onHomeClick } = props;
  const { colorTheme } = useDynamicsContext().theme.theme;
  const isStarting = props.awaited.size === allLists.length;
  const [uncovered] = useState(() => new Animated.Value(updateAnimated));
  useEffect(() => {
    Animated.timing(uncovered, {
      toValue: updateAnimated,
      // What is known from the last time is simply there.
      duration: isStarting ? 0 : getSlideDuration(400),
      easing: Easing.linear,
      useNativeDriver: !isBrowser,
    }).start();
  }, [uncovered, updateAnimated, isStarting]);
  const translateY = uncovered.interpolate({ inputRange: [0, 1], outputRange: [-noticeSpace, 0] });
  return (
    <View>
      <FirmwareNotice
        version={props.otaNewVersion}
        updateLog={props.otaNewDescription}
        isShown={updateAnimated === 1}
        onOpen={() => onHomeClick?.(HomeClickType.OtaPuchClickType)}
        onClose={() => onHomeClick?.(HomeClickType.OtaCloseClickType)}
      />
      <Animated.View
        style={[
          styles.panel,
          // What the cards cover must not be left over at their end.
          updateAnimated === 0 && { marginBottom: -noticeSpace },
          { backgroundColor: colorTheme.backGroundColor, transform: [{ translateY }] },
        ]}
      >
        <TodayBlock
          isWaiting={isAwaited(props, CardFunction.steps, props.todayCurrentValue.time)}
          reached={props.todayCurrentValue}
          goals={props.todayTargetValue}
          onHomeClick={onHomeClick}
        />
        <Cards {...props} />
      </Animated.View>
    </View>
  );
});

/** The watch may be faster than the cloud. */
const isAwaited = ({ awaited }: HomeMainViewProps, list: HomeList, time: number | undefined) =>
  awaited.has(list) && time === undefined;

/** Two cards a row; the second model of the watch has three more. */
function Cards(props: HomeMainViewProps) {
  const { onHomeClick } = props;
  // The same ones for each drawing: a card is drawn anew for news of its own only.
  const taps = useMemo(() => tapsOn(onHomeClick), [onHomeClick]);
  const [workout] = props.sportHistoryData;
  const waits = (list: HomeList, time?: number) => isAwaited(props, list, time);
  const isSecondModel = String(props.pid) === WatchAppearanceType.square2;
  return (
    <>
      <Row>
        <ExerciseCard
          isWaiting={waits(CardFunction.workout, workout?.start)}
          workout={workout}
          onPress={taps.SportClickType}
        />
        <StressAndOxygen
          stress={props.stressData}
          isStressWaiting={waits(CardFunction.stress, props.stressData.time)}
          isOxygenWaiting={waits(CardFunction.bloodOxygen, props.bloodOxyData.time)}
          oxygen={props.bloodOxyData}
          onStress={taps.StressClickType}
          onOxygen={taps.OxygenClickType}
        />
      </Row>
      <Row>
        <HeartRateCard
          isWaiting={waits(CardFunction.heartRate, props.heartRateData.time)}
          newest={props.heartRateData}
          hours={props.heartRateIlluDetail}
          onPress={taps.HeartRateClickType}
        />
        <SleepCard
          isWaiting={waits(CardFunction.sleep, props.sleepData.day)}
          night={props.sleepData}
          stages={props.sleepIlluDetail}
          onPress={taps.SleepClickType}
        />
      </Row>
      <Row>
        {isSecondModel && (
          <>
            <CyclesCard isWaiting={waits('cycle')} cycle={props.cycleData} onPress={taps.CycleClickType} />
            <VitalityScoreCard
              isWaiting={waits(CardFunction.vitalityScore, props.vitalityScoreData.time)}
              score={props.vitalityScoreData}
              onPress={taps.VitalityScoreClickType}
            />
          </>
        )}
      </Row>
      <Row>
        {isSecondModel && (
          <TrainLoadCard
            isWaiting={waits('training load')}
            load={workout ? props.trainingLoad : 0}
            time={workout?.start}
            onPress={taps.TrainLoadClickType}
          />
        )}
      </Row>
    </>
  );
}

type Taps = Record<keyof typeof HomeClickType, () => void>;

const tapsOn = (onHomeClick: HomeMainViewProps['onHomeClick']): Taps =>
  Object.fromEntries(
    Object.entries(HomeClickType).map(([name, clickType]) => [name, () => onHomeClick?.(clickType)]),
  ) as Taps;

const Row = ({ children }: { children: ReactNode }) => <View style={styles.row}>{children}</View>;

const styles = StyleSheet.create({
  panel: { alignItems: 'center', gap: rowGap, paddingTop: 12, paddingBottom: spaceBelowTab(phone) },
  row: { width: blockWidth, flexDirection: 'row', justifyContent: 'space-between' },
});
