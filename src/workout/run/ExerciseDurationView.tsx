/*
 * Renders a workout that is being recorded, and passes the user's taps to the model. The model
 * holds the state of the workout, while the screen component keeps whether the map is open and
 * where the user was when it was opened. A tap on the panel of values removes the panel and leaves
 * a summary bar below the map, and a tap on that bar brings the panel back. The countdown, the
 * dialog about a short workout and the upload indicator follow from the model's status.
 */
import { useState } from 'react';
import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { CommonDialog } from '../../app/widgets/CommonDialog';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { InteractiveView } from '../../app/widgets/InteractiveView';
import { MapView } from '../../app/widgets/map/MapView';
import type { MapMarker } from '../../app/widgets/map/mapProps';
import { Text } from '../../app/widgets/Text';
import type { GpsPosition } from '../../device/GpsCorrector';
import { formatDistance, usesMiles } from '../../platform/distances';
import { WINDOW_HEIGHT, WINDOW_WIDTH } from '../../platform/windowSize';
import { ExerciseDuration } from './ExerciseDuration';
import { CountdownOverlay } from './view/CountdownOverlay';
import { GpsSignalBars } from './view/GpsSignalBars';
import { TargetProgressBar } from './view/TargetProgressBar';
import { WorkoutButtons } from './view/WorkoutButtons';
import { LabelledValue, WorkoutMeasurements } from './view/WorkoutMeasurements';
import type { ExerciseDurationParams } from './WorkoutModel';
import { formatDuration } from './workoutCalculations';
import type { WorkoutState } from './workoutState';

/** Shows a running workout: its values, with a map behind them. */
export function ExerciseDurationView({
  navigation,
  screenProps,
}: ScreenComponentProps<ExerciseDurationParams>) {
  const [model, state] = useScreenModel(() => new ExerciseDuration(navigation));
  const [isMapExpanded, setMapExpanded] = useState(false);
  // Stays undefined until the map is opened with a known position. Until then, the map follows the
  // start point.
  const [openingPosition, setOpeningPosition] = useState<GpsPosition>();
  const { strings } = screenProps.language;
  // Nothing here closes the dialog directly. Its buttons send 'resume' or 'short workout
  // discarded' to the model, and the showStopTip of the next status decides whether the dialog is
  // still shown.
  const { phase, countDownTime, showStopTip } = state.status;
  const openMap = () => {
    // The whole panel is a tap target, so an accidental touch would open the map if the lock were
    // not checked here.
    if (state.isLock) return;
    // The start point is used while the route has no points. Without either, the position is
    // undefined and is stored as such.
    const position = state.motionPointList.at(-1) ?? state.startPoint;
    // The map moves only if it gets a new object. During a pause, the position itself stays the same.
    setOpeningPosition(position && { ...position });
    setMapExpanded(true);
  };
  // The order matters: the panel is drawn over the map, and the countdown over both. The map is
  // covered instead of unmounted, so it stays loaded between openings.
  return (
    <View style={styles.screen}>
      <InteractiveView isInteractive={isMapExpanded} style={styles.window}>
        <MapBackground state={state} openingPosition={openingPosition} isCovered={!isMapExpanded} />
        <SummaryBar state={state} onPress={() => setMapExpanded(false)} />
      </InteractiveView>
      {!isMapExpanded && <WorkoutPanel model={model} state={state} onPress={openMap} />}
      {(phase === 'preparing' || phase === 'countdown') && <CountdownOverlay count={countDownTime} />}
      <CommonDialog
        show={showStopTip}
        content={strings('littleSportData')}
        leftTitle={strings('cancel')}
        leftButFunc={model.continueWorkout}
        rightTitle={strings('confirm')}
        rightButFunc={model.discardShortWorkout}
      />
      <CommonLoadingView show={phase === 'finishing'} loadindText={strings('dialog_uploading')} mustFinish />
    </View>
  );
}

// The swipe back is off because unmounting the screen ends the workout as 'screen closed', and a
// drag that starts at the edge of the map could otherwise trigger it.
ExerciseDurationView.navigationOptions = (): ScreenOptions => ({ header: false, gestureEnabled: false });

interface MapBackgroundProps {
  state: WorkoutState;
  /** The user's position when they last opened the map. The map moves there, and then stays where they drag it. */
  openingPosition: GpsPosition | undefined;
  isCovered: boolean;
}

/** Shows the map as soon as the phone knows its position. */
function MapBackground({ state, openingPosition, isCovered }: MapBackgroundProps) {
  const { imageTheme } = useDynamicsContext().theme.theme;
  const { top } = useSafeAreaInsets();
  // The map must be mounted before it can load, so it first renders with opacity 0 above the
  // background image, which goes away once onLoaded is called. Without a start point, only the
  // image is shown.
  const [isLoaded, setLoaded] = useState(false);
  const { startPoint, motionPointList, isLock } = state;
  const lastPoint = motionPointList.at(-1);
  const markers: MapMarker[] = startPoint ? [{ type: 'start', position: startPoint }] : [];
  // A single route point gets no marker of its own. With two points and a start point, the array
  // holds the start marker and then the position marker.
  if (lastPoint && motionPointList.length > 1) markers.push({ type: 'position', position: lastPoint });
  return (
    <>
      {!isLoaded && <Image source={imageTheme.exerciseBg} style={styles.window} />}
      {startPoint && (
        <MapView
          center={startPoint}
          followedPosition={openingPosition ?? startPoint}
          route={motionPointList}
          markers={markers}
          isCovered={isCovered}
          isMovable={!isLock}
          hasCompass
          topInset={top}
          onLoaded={() => setLoaded(true)}
          style={[styles.window, { opacity: isLoaded ? 1 : 0 }]}
        />
      )}
    </>
  );
}

/** Shows the most important values below the open map. */
function SummaryBar({ state, onPress }: { state: WorkoutState; onPress: () => void }) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { strings } = language;
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      style={[styles.smallBar, { backgroundColor: colorTheme.sportStaticPaceTvColor }]}
    >
      <LabelledValue
        value={formatDistance(state.distanceKm)}
        label={strings(usesMiles() ? 'mi' : 'kilometre')}
      />
      <LabelledValue value={formatDuration(state.sportTimes)} label={strings('timecost')} />
      <View style={styles.signal}>
        <GpsSignalBars signal={state.gpsSignal} />
        <Text style={textTheme.sportUnitTitle}>Gps</Text>
      </View>
    </Pressable>
  );
}

interface WorkoutPanelProps {
  model: ExerciseDuration;
  state: WorkoutState;
  onPress: () => void;
}

/** Shows all values and buttons of the workout. A tap next to the buttons opens the map. */
function WorkoutPanel({ model, state, onPress }: WorkoutPanelProps) {
  const { colorTheme } = useDynamicsContext().theme.theme;
  // The insets keep the content clear of the system bars. With a window 800 high, a top inset of
  // 40 and a bottom inset of 34, the panel starts at 40 + 80 = 120 and has a bottom padding of 34
  // + 30 = 64, which replaces the 20 from styles.panel.
  const { top, bottom } = useSafeAreaInsets();
  const { params, sport } = model;
  return (
    <Pressable
      accessible={false}
      onPress={onPress}
      style={[
        styles.panel,
        {
          top: top + VISIBLE_MAP_HEIGHT,
          paddingBottom: bottom + 30,
          backgroundColor: colorTheme.sportStaticPaceTvColor,
        },
      ]}
    >
      <TitleRow title={params.selectSport.title} state={state} />
      <TargetProgressBar target={params} state={state} />
      {state.showsBatteryTip && <BatteryTip />}
      <WorkoutMeasurements state={state} movement={sport.movement} />
      <WorkoutButtons model={model} state={state} />
    </Pressable>
  );
}

/** Shows a tip among the values, because a toast would cover some of them. */
function BatteryTip() {
  const { theme, language } = useDynamicsContext();
  return (
    <Text accessibilityLiveRegion="polite" style={[theme.theme.textTheme.sportUnitTitle, styles.tip]}>
      {language.strings('gps_tips')}
    </Text>
  );
}

function TitleRow({ title, state }: { title: string; state: WorkoutState }) {
  // The heart rate appears only while isSportLink is set. Its label joins the translated name and
  // the number, so that a screen reader reads them as one element.
  const { theme, language } = useDynamicsContext();
  const { imageTheme, textTheme } = theme.theme;
  return (
    <View style={styles.titleRow}>
      <View style={styles.title}>
        <Text accessibilityRole="header" style={textTheme.sportTypeTitle}>
          {title}
        </Text>
        <View style={styles.gps}>
          <Text style={textTheme.sportUnitTitle}>Gps</Text>
          <GpsSignalBars signal={state.gpsSignal} />
        </View>
      </View>
      {state.isSportLink && (
        <View
          accessible
          accessibilityLabel={`${language.strings('heart_rate')} ${state.heartValue}`}
          style={styles.gps}
        >
          <Text style={textTheme.sportValueTitle1}>{state.heartValue}</Text>
          <Image source={imageTheme.exerciseFavorite} style={styles.heart} />
        </View>
      )}
    </View>
  );
}

/** Height of the map that stays visible above the panel. */
const VISIBLE_MAP_HEIGHT = 0.1 * WINDOW_HEIGHT;

/**
 * The background image and the map share the window style, so they fill the same area and one can
 * replace the other without a shift. The panel has no height here: its bottom is 0 and its top is
 * set when it renders, so it stretches between the two.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, overflow: 'hidden' },
  window: { position: 'absolute', top: 0, left: 0, width: WINDOW_WIDTH, height: WINDOW_HEIGHT },
  smallBar: {
    position: 'absolute',
    bottom: 0,
    left: 0,
    right: 0,
    height: 120,
    borderTopLeftRadius: 20,
    borderTopRightRadius: 20,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-evenly',
  },
  signal: { flex: 1, alignItems: 'center', gap: 16 },
  panel: {
    position: 'absolute',
    bottom: 0,
    left: 0,
    right: 0,
    borderTopLeftRadius: 20,
    borderTopRightRadius: 20,
    padding: 20,
  },
  titleRow: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center' },
  title: { gap: 8, flexShrink: 1 },
  tip: { lineHeight: 15, marginTop: 16, textAlign: 'center' },
  gps: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  heart: { width: 24, height: 24 },
});
