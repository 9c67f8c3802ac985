/*
 * Shows a workout with its track on a map that fills the screen. What lies above the map depends
 * on the detail: with heart rates, it is a sheet that scrolls and changes its height; without
 * them, a small card near the bottom. Either way, the page works out how much of the map is
 * covered, and Way uses this to fit the track into the part that stays visible. TryAgain takes
 * that same part after a failure.
 */
import { useMemo, useState } from 'react';
import { Image, Pressable, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput } from '../../app/navigation/types';
import { MapView } from '../../app/widgets/map/MapView';
import type { MapMarker } from '../../app/widgets/map/mapProps';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import type { TrackPoint } from '../../device/SportTrajectoryPresence';
import { height } from '../../platform/windowSize';
import { TryAgain } from '../TryAgain';
import type { WorkoutDetailParams } from '../workoutRecords';
import { DetailTrajectoryHistoryScreen } from './DetailTrajectoryHistoryScreen';
import { detailHeader } from './detailHeader';
import { HeartRateCard } from './HeartRateCard';
import { SportDetailCardView } from './SportDetailCardView';
import { SportDetailHeartRateIntervalView } from './SportDetailHeartRateIntervalView';
import { heartRates } from './workoutDetail';

export function DetailTrajectoryHistoryScreenView({
  navigation,
  screenProps,
}: ScreenInput<WorkoutDetailParams>) {
  const [model, state] = useScreenModel(() => new DetailTrajectoryHistoryScreen(navigation));
  // The share of the window's height that the sheet takes. The arrow icon and aria-expanded
  // compare it with exactly 0.8, so the model has to return to this very number when it expands
  // the sheet.
  const { workout, detail, hasFailed, motionPointList, heightParam = 0.8 } = state;
  const { colorTheme, imageTheme } = screenProps.theme.theme;
  const { bottom } = useSafeAreaInsets();
  const user = navigation.params.loginInfo?.userVO;
  const card = (
    <SportDetailCardView headUrl={user?.headUrl} nickName={user?.nickName} exerciseHistoryData={[workout]} />
  );
  // False while the detail is still loading, so the page starts with the small card and changes to
  // the sheet once heart rates have come.
  const hasHeartRates = detail !== undefined && heartRates(detail).length > 0;
  const [screenHeight, setScreenHeight] = useState(0);
  const [cardHeight, setCardHeight] = useState(0);
  const cardBottom = bottom + 20;
  // The sheet's height follows from the window, but the card's is known only after its layout. A
  // window of 800 with a share of 0.8 gives 640; a card of 200 with a bottom inset of 34 gives 200
  // + 54 = 254.
  const covered = hasHeartRates ? height * heightParam : cardHeight + cardBottom;
  return (
    <View
      onLayout={({ nativeEvent }) => setScreenHeight(nativeEvent.layout.height)}
      style={[styles.screen, { backgroundColor: colorTheme.backGroundColor }]}
    >
      {motionPointList && <Way points={motionPointList} free={screenHeight - covered} covered={covered} />}
      {hasFailed && <TryAgain onRetry={model.load} style={[styles.free, { bottom: covered }]} />}
      {hasHeartRates ? (
        <View
          style={[
            styles.sheet,
            { height: height * heightParam, backgroundColor: colorTheme.backGroundColor },
          ]}
        >
          <ScrollView
            showsVerticalScrollIndicator={false}
            contentContainerStyle={[styles.content, { paddingBottom: 40 + bottom }]}
          >
            <Pressable
              accessibilityRole="button"
              aria-expanded={heightParam === 0.8}
              onPress={model.toggleSheet}
            >
              <Image
                source={heightParam === 0.8 ? imageTheme.homeExpandLessIcon : imageTheme.homeExpandMoreIcon}
                style={styles.handle}
              />
              {card}
            </Pressable>
            <HeartRateCard detail={detail} />
            <SportDetailHeartRateIntervalView detail={detail} pid={ConnectDevicePresence.getInstance().pid} />
          </ScrollView>
        </View>
      ) : (
        <View
          onLayout={({ nativeEvent }) => setCardHeight(nativeEvent.layout.height)}
          style={[styles.card, { bottom: cardBottom }]}
        >
          {card}
        </View>
      )}
    </View>
  );
}

interface WayProps {
  points: readonly TrackPoint[];
  /** How much of the map can be seen, and how much lies behind something. */
  free: number;
  covered: number;
}

function Way({ points, free, covered }: WayProps) {
  const [start] = points;
  const end = points.at(-1);
  // The markers depend only on the two end points, so a new layout or sheet height doesn't create
  // a new array for the map. A track of a single point gets both markers in the same place.
  const markers = useMemo<MapMarker[]>(
    () =>
      start && end
        ? [
            { kind: 'start', position: start },
            { kind: 'position', position: end },
          ]
        : [],
    [start, end],
  );
  // Has to come after useMemo, because React needs the same hooks in each render, even when the
  // track is empty.
  if (!start) return null;
  // Leaves a fifth of the visible height free above and below the track, but at most 80. With 160
  // visible, the margin is 32; with 546, it is 80.
  const margin = Math.min(80, free / 5);
  return (
    <MapView
      centre={start}
      line={points}
      markers={markers}
      fitTo={points}
      fitMargins={{ horizontal: 50, top: margin, bottom: covered + margin }}
      hasZoomButtons
      style={StyleSheet.absoluteFill}
    />
  );
}

DetailTrajectoryHistoryScreenView.navigationOptions = detailHeader;

/**
 * In the free style, the minHeight of 0 replaces TryAgain's own 240. Otherwise, it would reach
 * behind the sheet when less than that is visible.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  sheet: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    borderTopLeftRadius: 20,
    borderTopRightRadius: 20,
    overflow: 'hidden',
  },
  free: { position: 'absolute', top: 0, left: 0, right: 0, minHeight: 0 },
  content: { gap: 16 },
  handle: { width: 38, height: 38, alignSelf: 'center' },
  card: { position: 'absolute', left: 0, right: 0 },
});
