/*
 * Breaks a workout down into time per heart rate zone and shows its training effect. The seconds
 * per zone are either counted from the samples or taken from the details, depending on the watch
 * model and on where the workout came from. The resulting array has the same order as the zone
 * list, so the rows find their seconds by index. The lower cards appear only once the details
 * exist, and each has its own condition.
 */
import { Image, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { leftAligned } from '../../app/theme/digits';
import { Text } from '../../app/widgets/Text';
import { DeviceUtil } from '../../device/DeviceUtil';
import { WatchAppearanceType } from '../../device/enumerations';
import { WINDOW_WIDTH } from '../../platform/windowSize';
import { getEffectLevelKey } from './effectLevels';
import { FilledBar } from './FilledBar';
import { GaugeRing } from './GaugeRing';
import {
  _changeMinSecondText,
  countRatesByZone,
  getFraction,
  getSecondsByZone,
  HEART_RATE_ZONES,
} from './heartRateZones';
import {
  getHeartRateSamples,
  type MotionRecordDetail,
  type SportTrainData,
  sportTrainData,
} from './workoutDetail';

interface IntervalViewProps {
  /** Undefined until the cloud has responded. */
  detail: MotionRecordDetail | undefined;
  /** Model of the current watch. */
  pid: string;
}

const FIRST_MODEL_SAMPLE_SECONDS = 5;

/**
 * Returns the seconds in each heart rate zone. The second watch model counts them itself. For other workouts, they are
 * calculated from the samples.
 */
export function getHeartRateZoneSeconds(detail: MotionRecordDetail, pid: string): number[] {
  const isFirstWatchModel = pid === WatchAppearanceType.square1;
  // The source is compared as text, so 1 and '1' are treated alike. A missing source takes this
  // branch too, unless the watch is the first model.
  if (!isFirstWatchModel && String(detail.dataFrom) !== '1') return getSecondsByZone(detail);
  // Rates below 97 belong to no zone and aren't counted, so the bars later show shares of the time
  // inside the zones, not of the whole workout. The highest zone has no upper limit: 198 counts
  // there.
  const sampleCounts = countRatesByZone(getHeartRateSamples(detail).map(({ value }) => value));
  // Turns counts into seconds by the time that a sample stands for: 12 samples are 60 seconds on
  // the first model and 12 seconds otherwise.
  return sampleCounts.map((count) => count * (isFirstWatchModel ? FIRST_MODEL_SAMPLE_SECONDS : 1));
}

/** Shows the heart rate zones and the training effect of a workout. */
export function SportDetailHeartRateIntervalView({ detail, pid }: IntervalViewProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { strings } = language;
  // An empty object stands in for details that haven't arrived, so the zone rows are laid out from
  // the start.
  const secondsByZone = getHeartRateZoneSeconds(detail ?? {}, pid);
  const heartRateLabel = strings('heart_rate');
  return (
    <View style={styles.view}>
      <View style={styles.tiles}>
        <Tile
          title={strings('highest_heart_rate')}
          value={detail?.heartRate?.max ?? 0}
          unit={strings('times_min')}
        />
        <Tile
          title={strings('minimum_heart_rate')}
          value={detail?.heartRate?.min ?? 0}
          unit={strings('times_min')}
        />
      </View>
      <View style={[styles.card, { backgroundColor: colorTheme.viewBackgroundColor }]}>
        <Text style={textTheme.flatListItemTitle}>{strings('heart_rate_interval')}</Text>
        {HEART_RATE_ZONES.map(({ titleKey, minRate, shownMaxRate }, index) => {
          // With 120 of 480 seconds, the bar is filled to 0.25 and reads "02:00". A zone without
          // time gets an empty bar and no text.
          const zoneSeconds = secondsByZone[index] ?? 0;
          return (
            <View key={titleKey} style={styles.zone}>
              <Text style={textTheme.flatListItemTitle}>
                {strings(titleKey)}
                <Text
                  style={textTheme.textTitle1}
                >{` (${minRate} ≤ ${heartRateLabel} < ${shownMaxRate})`}</Text>
              </Text>
              <FilledBar
                filledFraction={getFraction(zoneSeconds, secondsByZone)}
                text={zoneSeconds ? _changeMinSecondText(zoneSeconds) : ''}
                textWidth={55}
              />
            </View>
          );
        })}
      </View>
      {detail && <TrainingEffect data={sportTrainData(detail)} pid={pid} />}
    </View>
  );
}

function TrainingEffect({ data, pid }: { data: SportTrainData; pid: string }) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme, textTheme } = theme.theme;
  const { strings } = language;
  const { aerobicFraction, anaerobicFraction, deviceName } = data;
  // Despite the names of the two fields, the values are used on the gauge's scale up to 5, not as
  // shares of 1. The type is both the translation key of the title and the argument that selects
  // the level names.
  const effects = [
    { type: 'aerobic', value: aerobicFraction },
    { type: 'anaerobic', value: anaerobicFraction },
  ] as const;
  // The level names start at 1, so smaller effects get no ring. A value of 3.7 is rounded down and
  // gets the third level's name.
  const noticeableEffects = effects.filter(({ value }) => value >= 1);
  const cardStyle = [styles.card, { backgroundColor: colorTheme.viewBackgroundColor }];
  // The conditions differ: effects of 0.6 and 0 show no ring, but still show the tiles with
  // recovery time and load. The fragment makes the cards direct children of the outer view, so its
  // gap separates them as well.
  return (
    <>
      {noticeableEffects.length > 0 && (
        <View style={cardStyle}>
          <Text style={textTheme.flatListItemTitle}>{strings('sport_performance')}</Text>
          <View style={styles.rings}>
            {noticeableEffects.map(({ type, value }) => (
              <GaugeRing
                key={type}
                size={WINDOW_WIDTH / 3 - 10}
                strokeWidth={7}
                value={value}
                levelName={strings(getEffectLevelKey(type, value))}
                title={strings(type)}
              />
            ))}
          </View>
        </View>
      )}
      {(aerobicFraction !== 0 || anaerobicFraction !== 0) && (
        <View style={styles.tiles}>
          <Tile
            title={strings('recovery_time')}
            value={Number(data.recoveryTime.toFixed(1))}
            unit={strings('unit_hour')}
            backgroundColor={colorTheme.progressBackgroundColor1}
          />
          <Tile title={strings('vital_index')} value={data.vitalityPoint} />
          <Tile title={strings('train_load')} value={data.trainingLoad} unit="TL" />
        </View>
      )}
      {deviceName !== '' && (
        <View style={[cardStyle, styles.watch]}>
          <Image source={DeviceUtil.getWatchIcon(pid, imageTheme)} resizeMode="contain" style={styles.icon} />
          <View>
            <Text style={textTheme.flatListItemTitle}>{deviceName}</Text>
            <Text style={textTheme.textTitle1}>{data.mac}</Text>
          </View>
        </View>
      )}
    </>
  );
}

interface TileProps {
  title: string;
  /**
   * A number, so trailing zeros disappear: a recovery time of 12.04 becomes "12.0" when it's
   * rounded, and is shown as 12.
   */
  value: number;
  unit?: string;
  backgroundColor?: string;
}

function Tile({ title, value, unit, backgroundColor }: TileProps) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  return (
    <View
      accessible
      style={[styles.tile, { backgroundColor: backgroundColor ?? colorTheme.viewBackgroundColor }]}
    >
      <Text style={[textTheme.textTitle1, leftAligned]}>{title}</Text>
      <Text style={[textTheme.textTitle8, leftAligned]}>
        {value}
        {unit && <Text style={textTheme.textTitle1}>{` ${unit}`}</Text>}
      </Text>
    </View>
  );
}

/**
 * Two tiles fill a row exactly: in a window 390 wide, two tiles of 172.5 and the gap of 5 take the
 * 350 between the margins. A third tile wraps onto the next row.
 */
const styles = StyleSheet.create({
  view: { gap: 16 },
  tiles: { marginHorizontal: 20, flexDirection: 'row', flexWrap: 'wrap', gap: 5 },
  tile: {
    width: (WINDOW_WIDTH - 45) / 2,
    height: 111,
    padding: 16,
    borderRadius: 20,
    justifyContent: 'space-between',
  },
  card: { marginHorizontal: 20, padding: 15, borderRadius: 20, gap: 16 },
  zone: { gap: 8 },
  rings: { flexDirection: 'row', justifyContent: 'space-evenly' },
  watch: { flexDirection: 'row', alignItems: 'center' },
  icon: { width: 48, height: 48 },
});
