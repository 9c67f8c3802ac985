import { useState } from 'react';
import { View } from 'react-native';
import { HomeMainView } from '../../src/home/cards/HomeMainView';
import { HomeClickType } from '../../src/home/HomeClickType';
import { initialHomeState } from '../../src/home/homeState';
import { allLists } from '../../src/home/records/cardFunctions';
import { hourlySlots } from '../../src/stats/daySlots';
import type { SleepStage, SleepStageType } from '../../src/stats/functionStatistics';

const address = new URLSearchParams(window.location.search);
const day = 86_400_000;

const hours = hourlySlots().map((slot, hour) => {
  const isAwake = hour > 6 && hour < 21;
  const minValue = isAwake ? 62 + ((hour * 7) % 15) : 50 + (hour % 4);
  const maxValue = minValue + (hour === 18 ? 95 : isAwake ? 20 + ((hour * 11) % 30) : 12);
  return hour < 21 ? { ...slot, minValue, maxValue } : slot;
});

const night: [SleepStageType, number][] = [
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
const stages: SleepStage[] = night.map(([stageSleepType, stageDuration], index) => ({
  stageStartTime: String(index),
  stageDuration,
  stageSleepType,
}));

const start = initialHomeState('');

const emptyAccount = {
  todayCurrentValue: start.todayCurrentValue,
  todayTargetValue: start.todayTargetValue,
  sportHistoryData: [],
  trainingLoad: 0,
  bloodOxyData: {},
  stressData: {},
  heartRateData: {},
  heartRateIlluDetail: hourlySlots(),
  sleepData: {},
  sleepIlluDetail: [],
  vitalityScoreData: {},
  cycleData: start.cycleData,
};

const fullAccount = {
  ...emptyAccount,
  todayCurrentValue: {
    stepValue: 12_345,
    distanceValue: 8.2,
    kcalValue: 1284,
    exerDuration: 24,
    standTime: 9,
  },
  todayTargetValue: { ...start.todayTargetValue, kcalValue: 1500, standTime: 12 },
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
  heartRateIlluDetail: hours,
  sleepData: { day: Date.now(), fallSleepTime: '23:12', awakeTime: '06:41' },
  sleepIlluDetail: stages,
  vitalityScoreData: { lastValue: 64_000, time: Date.now() },
  cycleData: {
    startTime: String(Date.now() - 2 * day),
    endTime: String(Date.now() + 2 * day),
    femalePeriod: 5,
    femaleCycle: 28,
  },
};

/** The home cards: "&empty=1" for a new account, "&pid=…" for the model, "&notice=1" with newer firmware, "&waiting=1" at the start. */
export function HomeStory() {
  const [isNoticeShown, setNoticeShown] = useState(address.has('notice'));
  return (
    <View style={{ marginHorizontal: -20, marginTop: -20 }}>
      <HomeMainView
        {...(address.has('empty') ? emptyAccount : fullAccount)}
        awaited={new Set(address.has('waiting') ? allLists : [])}
        pid={address.get('pid') ?? '888612945'}
        otaNewVersion="1.4.2"
        otaNewDescription="Sleep is told apart more finely, and the watch finds its position faster"
        updateAnimated={isNoticeShown ? 1 : 0}
        onHomeClick={(type) => setNoticeShown(type !== HomeClickType.OtaCloseClickType && !isNoticeShown)}
      />
    </View>
  );
}
