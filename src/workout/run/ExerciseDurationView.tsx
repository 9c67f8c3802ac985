import { useState } from 'react';
import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { CommonDialog } from '../../app/widgets/CommonDialog';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { MapView } from '../../app/widgets/map/MapView';
import type { MapMarker } from '../../app/widgets/map/mapProps';
import { Reachable } from '../../app/widgets/Reachable';
import { Text } from '../../app/widgets/Text';
import { formatDistance, usesMiles } from '../../platform/distances';
import { height, width } from '../../platform/windowSize';
import type { ExerciseDurationParams } from './ExerciseCore';
import { ExerciseDuration } from './ExerciseDuration';
import type { ExerciseState } from './exerciseState';
import { durationText } from './figures';
import { CountDown } from './view/CountDown';
import { GpsBars } from './view/GpsBars';
import { TargetBar } from './view/TargetBar';
import { WorkoutButtons } from './view/WorkoutButtons';
import { Figure, WorkoutFigures } from './view/WorkoutFigures';

/** A workout under way: its figures, and behind them the map. */
export function ExerciseDurationView({ navigation, screenProps }: ScreenInput<ExerciseDurationParams>) {
  const [model, state] = useScreenModel(() => new ExerciseDuration(navigation));
  const [isMapInFront, setMapInFront] = useState(false);
  const { strings } = screenProps.language;
  const { phase, countDownTime, showStopTip } = state.course;
  return (
    <View style={styles.screen}>
      <Reachable isReachable={isMapInFront} style={styles.window}>
        <Ground state={state} isCovered={!isMapInFront} />
        <SmallBar state={state} onPress={() => setMapInFront(false)} />
      </Reachable>
      {!isMapInFront && (
        <Panel model={model} state={state} onPress={() => state.isLock || setMapInFront(true)} />
      )}
      {(phase === 'waiting' || phase === 'countdown') && <CountDown count={countDownTime} />}
      <CommonDialog
        show={showStopTip}
        content={strings('littleSportData')}
        leftTitle={strings('cancel')}
        leftButFunc={model.goOn}
        rightTitle={strings('confirm')}
        rightButFunc={model.giveUp}
      />
      <CommonLoadingView show={phase === 'finishing'} loadindText={strings('dialog_uploading')} mustFinish />
    </View>
  );
}

ExerciseDurationView.navigationOptions = (): ScreenOptions => ({ header: false, gestureEnabled: false });

/** The map, once the phone knows where it is. */
function Ground({ state, isCovered }: { state: ExerciseState; isCovered: boolean }) {
  const { imageTheme } = useDynamicsContext().theme.theme;
  const { top } = useSafeAreaInsets();
  const [isLoaded, setLoaded] = useState(false);
  const { startPoint, motionPointList, isLock } = state;
  const last = motionPointList.at(-1);
  const markers: MapMarker[] = startPoint ? [{ kind: 'start', position: startPoint }] : [];
  if (last && motionPointList.length > 1) markers.push({ kind: 'position', position: last });
  return (
    <>
      {!isLoaded && <Image source={imageTheme.exerciseBg} style={styles.window} />}
      {startPoint && (
        <MapView
          centre={startPoint}
          line={motionPointList}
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

/** What stays in sight below the map. */
function SmallBar({ state, onPress }: { state: ExerciseState; onPress: () => void }) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { strings } = language;
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      style={[styles.smallBar, { backgroundColor: colorTheme.sportStaticPaceTvColor }]}
    >
      <Figure value={formatDistance(state.distanceKm)} label={strings(usesMiles() ? 'mi' : 'kilometre')} />
      <Figure value={durationText(state.sportTimes)} label={strings('timecost')} />
      <View style={styles.signal}>
        <GpsBars signal={state.gpsSignal} />
        <Text style={textTheme.sportUnitTitle}>Gps</Text>
      </View>
    </Pressable>
  );
}

interface PanelProps {
  model: ExerciseDuration;
  state: ExerciseState;
  onPress: () => void;
}

/** Everything that the workout tells, and its buttons. A tap beside them shows the map. */
function Panel({ model, state, onPress }: PanelProps) {
  const { colorTheme } = useDynamicsContext().theme.theme;
  const { top, bottom } = useSafeAreaInsets();
  const { params, sport } = model;
  return (
    <Pressable
      accessible={false}
      onPress={onPress}
      style={[
        styles.panel,
        { top: top + PEEK, paddingBottom: bottom + 30, backgroundColor: colorTheme.sportStaticPaceTvColor },
      ]}
    >
      <TitleRow title={params.selectSport.title} state={state} />
      <TargetBar target={params} state={state} />
      {state.showsBatteryTip && <BatteryTip />}
      <WorkoutFigures state={state} movement={sport.movement} />
      <WorkoutButtons model={model} state={state} />
    </Pressable>
  );
}

/** Among the figures: a toast would cover some of them. */
function BatteryTip() {
  const { theme, language } = useDynamicsContext();
  return (
    <Text accessibilityLiveRegion="polite" style={[theme.theme.textTheme.sportUnitTitle, styles.tip]}>
      {language.strings('gps_tips')}
    </Text>
  );
}

function TitleRow({ title, state }: { title: string; state: ExerciseState }) {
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
          <GpsBars signal={state.gpsSignal} />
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

/** So much of the map stays in sight above the panel. */
const PEEK = 0.1 * height;

const styles = StyleSheet.create({
  screen: { flex: 1, overflow: 'hidden' },
  window: { position: 'absolute', top: 0, left: 0, width, height },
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
