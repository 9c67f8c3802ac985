/*
 * Shows the home screen's cards with fixed sample data instead of data from a watch. The data is
 * built once when the module is loaded, in a full and an empty set of props, and the parameters in
 * the page's address select between them. The only state is whether the firmware notice is shown.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { HomeMainView } from '../../src/home/cards/HomeMainView';
import { HomeClickType } from '../../src/home/HomeClickType';
import { createInitialHomeState } from '../../src/home/homeState';
import { cardDataTypes } from '../../src/home/records/cardDataTypes';
import { createHourlySlots } from '../../src/stats/daySlots';
import type { SleepStage, SleepStageType } from '../../src/stats/healthStatisticsTypes';

/**
 * Read once, so another address takes effect after the page is loaded again. For the switches only
 * the presence counts: "&empty=0" also selects the empty cards.
 */
const searchParams = new URLSearchParams(window.location.search);
const DAY_MS = 86_400_000;

/**
 * The index is the hour. Hour 6 still counts as night and gets 52 to 64, hour 7 gets 66 to 103,
 * and hour 18 has a peak with 68 to 163. The slots from hour 21 on stay as they were created, like
 * the rest of a day that isn't over.
 */
const heartRateSlots = createHourlySlots().map((slot, hour) => {
  const isAwake = hour > 6 && hour < 21;
  const minValue = isAwake ? 62 + ((hour * 7) % 15) : 50 + (hour % 4);
  const maxValue = minValue + (hour === 18 ? 95 : isAwake ? 20 + ((hour * 11) % 30) : 12);
  return hour < 21 ? { ...slot, minValue, maxValue } : slot;
});

/**
 * Pairs of a stage type and its duration, in the order of the night. A type may occur several
 * times.
 */
const stageDurations: [SleepStageType, number][] = [
  [2, 25],
  [1, 62],
  [2, 40],
  [3, 22],
  [4, 6],
  [1, 48],
  [2, 70],
  [3, 35],
  [1, 25],
  [2, 55],
  [3, 41],
];
/**
 * The start time is just the index as a string, "0" to "10", so it gives the order of the stages
 * and not a time of day.
 */
const sleepStages: SleepStage[] = stageDurations.map(([stageSleepType, stageDuration], index) => ({
  stageStartTime: String(index),
  stageDuration,
  stageSleepType,
}));

const initialState = createInitialHomeState('');

const emptyHomeProps = {
  todayCurrentValue: initialState.todayCurrentValue,
  todayTargetValue: initialState.todayTargetValue,
  sportHistoryData: [],
  trainingLoad: 0,
  bloodOxyData: {},
  stressData: {},
  heartRateData: {},
  heartRateIlluDetail: createHourlySlots(),
  sleepData: {},
  sleepIlluDetail: [],
  vitalityScoreData: {},
  cycleData: initialState.cycleData,
};

/**
 * The spread comes first, so the entries below replace the empty ones. A prop that is the same in
 * both sets needs an entry in emptyHomeProps only.
 */
const fullHomeProps = {
  ...emptyHomeProps,
  todayCurrentValue: {
    stepValue: 12_345,
    distanceValue: 8.2,
    kcalValue: 1284,
    exerDuration: 24,
    standTime: 9,
  },
  todayTargetValue: { ...initialState.todayTargetValue, kcalValue: 1500, standTime: 12 },
  sportHistoryData: [
    {
      start: Date.now(),
      sportType: 'outdoor_cycling',
      exerciseValue: 123_456,
      exerciseSpendTime: 12_480,
      exerciseKcal: 2104,
    },
  ],
  trainingLoad: 420,
  bloodOxyData: { lastValue: 98, time: Date.now() },
  stressData: { lastValue: 42, time: Date.now() },
  heartRateData: { lastValue: 103, time: Date.now() },
  heartRateIlluDetail: heartRateSlots,
  sleepData: { middleOfNight: Date.now(), fallSleepTime: '23:12', awakeTime: '06:41' },
  sleepIlluDetail: sleepStages,
  vitalityScoreData: { lastValue: 64_000, time: Date.now() },
  cycleData: {
    startTime: String(Date.now() - 2 * DAY_MS),
    endTime: String(Date.now() + 2 * DAY_MS),
    femalePeriod: 5,
    femaleCycle: 28,
  },
};

/**
 * The home cards. Use "&empty=1" for a new account, "&pid=…" for another watch model, "&notice=1" for new firmware, and
 * "&waiting=1" for cards that are still loading.
 */
export function HomeStory() {
  // A click of the close type hides the notice. Any other click on the cards toggles it, so it can
  // also be opened without the parameter.
  const [isNoticeShown, setNoticeShown] = useState(searchParams.has('notice'));
  return (
    <View style={{ marginHorizontal: -20, marginTop: -20 }}>
      <HomeMainView
        {...(searchParams.has('empty') ? emptyHomeProps : fullHomeProps)}
        loadingCardData={new Set(searchParams.has('waiting') ? cardDataTypes : [])}
        pid={searchParams.get('pid') ?? '888612945'}
        otaNewVersion="1.4.2"
        otaNewDescription="Sleep is told apart more finely, and the watch finds its position faster"
        updateAnimated={isNoticeShown ? 1 : 0}
        onHomeClick={(type) => setNoticeShown(type !== HomeClickType.OtaCloseClickType && !isNoticeShown)}
      />
    </View>
  );
}
