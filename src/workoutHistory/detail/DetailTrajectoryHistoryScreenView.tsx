/*
 * Lays out a workout with a route: the map fills the screen and the workout's values lie above its
 * lower part. If the details contain heart rates, a sheet with charts covers 80% or 40% of the
 * window's height; otherwise only the card is placed near the bottom edge. The height of that
 * overlay links the parts: the map gets it as a bottom margin, so that the route is fitted into
 * the visible area, and the retry message is placed above it. The data and the sheet's height come
 * from the screen model.
 */
import { useMemo, useState } from 'react';
import { Image, Pressable, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps } from '../../app/navigation/types';
import { MapView } from '../../app/widgets/map/MapView';
import type { MapMarker } from '../../app/widgets/map/mapProps';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import type { TrackPoint } from '../../device/SportTrajectoryPresence';
import { WINDOW_HEIGHT } from '../../platform/windowSize';
import { RetryMessage } from '../RetryMessage';
import type { WorkoutDetailParams } from '../workoutRecords';
import { DetailTrajectoryHistoryScreen } from './DetailTrajectoryHistoryScreen';
import { getDetailHeader } from './detailHeader';
import { HeartRateCard } from './HeartRateCard';
import { SportDetailCardView } from './SportDetailCardView';
import { SportDetailHeartRateIntervalView } from './SportDetailHeartRateIntervalView';
import { getHeartRateSamples } from './workoutDetail';

export function DetailTrajectoryHistoryScreenView({
  navigation,
  screenProps,
}: ScreenComponentProps<WorkoutDetailParams>) {
  const [model, state] = useScreenModel(() => new DetailTrajectoryHistoryScreen(navigation));
  // The default must match the model's toggle, which compares with 0.4: while the value is
  // undefined, the first press sets 0.4 and so lowers a sheet that was drawn at 0.8.
  const { workout, detail, hasFailed, motionPointList, heightParam = 0.8 } = state;
  const { colorTheme, imageTheme } = screenProps.theme.theme;
  const { bottom } = useSafeAreaInsets();
  const user = navigation.params.loginInfo?.userVO;
  const card = (
    <SportDetailCardView headUrl={user?.headUrl} nickName={user?.nickName} exerciseHistoryData={[workout]} />
  );
  // False until the details have arrived, so a workout with heart rates first shows the card alone
  // and then changes to the sheet.
  const hasHeartRates = detail !== undefined && getHeartRateSamples(detail).length > 0;
  const [screenHeight, setScreenHeight] = useState(0);
  // Measured only while the card is shown alone. With the sheet, the covered height follows from
  // the window's height instead.
  const [cardHeight, setCardHeight] = useState(0);
  const cardBottomMargin = bottom + 20;
  // With a window of 800 and a measured screen of 700, the sheet covers 640 and leaves 60 of the
  // map visible, or covers 320 and leaves 380. A lone card of 200 with a bottom margin of 54
  // covers 254.
  const coveredHeight = hasHeartRates ? WINDOW_HEIGHT * heightParam : cardHeight + cardBottomMargin;
  return (
    <View
      onLayout={({ nativeEvent }) => setScreenHeight(nativeEvent.layout.height)}
      style={[styles.screen, { backgroundColor: colorTheme.backGroundColor }]}
    >
      {motionPointList && (
        <RouteMap
          points={motionPointList}
          visibleHeight={screenHeight - coveredHeight}
          coveredHeight={coveredHeight}
        />
      )}
      {hasFailed && (
        <RetryMessage
          onRetry={model.loadDetails}
          style={[styles.visibleMapArea, { bottom: coveredHeight }]}
        />
      )}
      {hasHeartRates ? (
        <View
          style={[
            styles.sheet,
            { height: WINDOW_HEIGHT * heightParam, backgroundColor: colorTheme.backGroundColor },
          ]}
        >
          <ScrollView
            showsVerticalScrollIndicator={false}
            contentContainerStyle={[styles.content, { paddingBottom: 40 + bottom }]}
          >
            <Pressable
              accessibilityRole="button"
              aria-expanded={heightParam === 0.8}
              onPress={model.toggleSheetHeight}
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
          style={[styles.card, { bottom: cardBottomMargin }]}
        >
          {card}
        </View>
      )}
    </View>
  );
}

interface RouteMapProps {
  points: readonly TrackPoint[];
  /** Heights of the visible and the covered part of the map. */
  visibleHeight: number;
  coveredHeight: number;
}

function RouteMap({ points, visibleHeight, coveredHeight }: RouteMapProps) {
  const [start] = points;
  const end = points.at(-1);
  // The positions are compared by identity, so the markers stay the same array while the same list
  // is shown, for example when the sheet's height changes. A route with a single point gets both
  // markers at the same position.
  const markers = useMemo<MapMarker[]>(
    () =>
      start && end
        ? [
            { type: 'start', position: start },
            { type: 'position', position: end },
          ]
        : [],
    [start, end],
  );
  // This return has to stay below useMemo, because React needs the same hooks in the same order on
  // each render.
  if (!start) return null;
  // Shrinks the margin on a small visible area: 80 from a visible height of 400 on, but 12 at a
  // height of 60.
  const margin = Math.min(80, visibleHeight / 5);
  return (
    <MapView
      center={start}
      route={points}
      markers={markers}
      fittedPositions={points}
      fitMargins={{ horizontal: 50, top: margin, bottom: coveredHeight + margin }}
      hasZoomButtons
      style={StyleSheet.absoluteFill}
    />
  );
}

DetailTrajectoryHistoryScreenView.navigationOptions = getDetailHeader;

/**
 * The bottom offsets of the card and the retry message are missing here, because they depend on
 * measured heights and are set inline.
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
  visibleMapArea: { position: 'absolute', top: 0, left: 0, right: 0, minHeight: 0 },
  content: { gap: 16 },
  handle: { width: 38, height: 38, alignSelf: 'center' },
  card: { position: 'absolute', left: 0, right: 0 },
});
