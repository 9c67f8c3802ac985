/*
 * Lays out the workout's controls in one row and switches between a pause button and a pair for
 * ending and resuming, with the lock button always last. The phase decides which set is wanted,
 * but the pair stays mounted until its closing slide has finished, so what is visible can lag
 * behind the phase. Presses go straight to the model, and the new state comes back through the
 * props.
 */
import { useEffect, useRef, useState } from 'react';
import { Animated, Image, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { getSlideDuration } from '../../../app/widgets/motion';
import { Text } from '../../../app/widgets/Text';
import { WINDOW_WIDTH } from '../../../platform/windowSize';
import type { ExerciseDuration } from '../ExerciseDuration';
import type { WorkoutState } from '../workoutState';
import type { WorkoutPhase } from '../workoutStatus';
import { HoldToEndButton } from './HoldToEndButton';
import { useLongPress } from './useLongPress';

/**
 * Scales with the window: a width of 360 gives 0.27 * 320 = 86.4 for a button, and three of them
 * take up 81% of the width less 40.
 */
const BUTTON_SIZE = 0.27 * (WINDOW_WIDTH - 40);
const SLIDE_DURATION_MS = 250;
/** Positions of the buttons during a pause, and when they slide back together. Then they overlap a little. */
const SPREAD_POSITION = 1;
/**
 * Lies below the input range of 0 to 1, which works because Animated extends an interpolation
 * beyond its range by default. The shift becomes 1 + 3/8 times half a button, or 11/16 of a button
 * from either side.
 */
const JOINED_POSITION = -3 / 8;

/** The phases with the buttons of a running workout. */
const unpausedPhases: readonly WorkoutPhase[] = ['preparing', 'countdown', 'running'];

/** Shows the buttons to pause and to lock, and during a pause those to end, resume and lock. */
export function WorkoutButtons({ model, state }: { model: ExerciseDuration; state: WorkoutState }) {
  const { isLock, status } = state;
  // Any phase outside the list brings up the pair, whereas the end button is enabled in 'paused'
  // alone. So it can't be pressed while the pair is still sliding together after a resume.
  const { showsEndAndResume, endButtonStyle, resumeButtonStyle } = useEndAndResumeButtons(
    !unpausedPhases.includes(status.phase),
  );
  return (
    <View style={[styles.row, showsEndAndResume ? styles.atEdges : styles.evenly]}>
      {showsEndAndResume ? (
        <>
          <Animated.View style={endButtonStyle}>
            <HoldToEndButton
              size={BUTTON_SIZE}
              disabled={isLock || status.phase !== 'paused'}
              isPressed={state.isEndPressed}
              onPressIn={model.onEndPressIn}
              onPressOut={model.onEndPressOut}
            />
          </Animated.View>
          <Animated.View style={resumeButtonStyle}>
            <ResumeButton disabled={isLock} onPress={model.togglePause} />
          </Animated.View>
        </>
      ) : (
        <PauseButton disabled={isLock} onPress={model.togglePause} />
      )}
      <LockButton isLock={isLock} onLock={model.lockButtons} onUnlock={model.unlockButtons} />
    </View>
  );
}

/** Slides the buttons for ending and resuming apart when a pause starts, and back together when it ends. */
function useEndAndResumeButtons(isPaused: boolean) {
  // Kept apart from isPaused, because the pair has to remain rendered after the pause is over
  // until the slide is done.
  const [showsEndAndResume, setShowsEndAndResume] = useState(isPaused);
  const [position] = useState(() => new Animated.Value(isPaused ? SPREAD_POSITION : 0));
  // A component mounted during a pause already has its buttons at the spread position, so the
  // first effect run must not slide them again.
  const isFirstRender = useRef(true);
  useEffect(() => {
    if (isFirstRender.current) {
      isFirstRender.current = false;
      return undefined;
    }
    if (isPaused) {
      setShowsEndAndResume(true);
      // Puts the buttons back at the start of the slide, since the previous closing slide may have
      // left them at the joined position or somewhere on the way there.
      position.setValue(0);
    }
    const toValue = isPaused ? SPREAD_POSITION : JOINED_POSITION;
    const slide = Animated.timing(position, {
      toValue,
      duration: getSlideDuration(SLIDE_DURATION_MS),
      useNativeDriver: false,
    });
    // Stopping an animation reports finished as false. If a new pause interrupts the closing
    // slide, the old callback therefore leaves the pair visible. After an opening slide nothing is
    // hidden either, as isPaused is true.
    slide.start(({ finished }) => finished && !isPaused && setShowsEndAndResume(false));
    return () => slide.stop();
  }, [isPaused, position]);

  // Direction 1 shifts the left button to the right and -1 the right button to the left. With a
  // button size of 80, position 0 gives a shift of 40, position 1 gives 0 and the joined position
  // gives 55.
  const getSlideStyle = (direction: number) => ({
    transform: [
      {
        translateX: position.interpolate({
          inputRange: [0, 1],
          outputRange: [(direction * BUTTON_SIZE) / 2, 0],
        }),
      },
    ],
  });
  return { showsEndAndResume, endButtonStyle: getSlideStyle(1), resumeButtonStyle: getSlideStyle(-1) };
}

interface ButtonProps {
  disabled: boolean;
  onPress: () => void;
}

function PauseButton({ disabled, onPress }: ButtonProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme, textTheme } = theme.theme;
  return (
    <Pressable
      accessibilityRole="button"
      disabled={disabled}
      onPress={onPress}
      style={[styles.button, styles.disc, { backgroundColor: colorTheme.buttonBackgroundColor1 }]}
    >
      <Image source={imageTheme.exerciseSuspend} style={styles.pauseIcon} />
      <Text numberOfLines={2} style={[textTheme.sportUnitTitle, styles.buttonText]}>
        {language.strings('suspend')}
      </Text>
    </Pressable>
  );
}

function ResumeButton({ disabled, onPress }: ButtonProps) {
  const { theme, language } = useDynamicsContext();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={language.strings('recover')}
      disabled={disabled}
      onPress={onPress}
    >
      <Image source={theme.theme.imageTheme.exercisePause} style={styles.button} />
    </Pressable>
  );
}

interface LockButtonProps {
  isLock: boolean;
  onLock: () => void;
  onUnlock: () => void;
}

/**
 * Takes no disabled flag, unlike the other buttons, because it has to keep working while they are
 * locked.
 */
function LockButton({ isLock, onLock, onUnlock }: LockButtonProps) {
  const { theme, language } = useDynamicsContext();
  const { exerciseLock, exerciseUnLock } = theme.theme.imageTheme;
  // The third handler depends on the current state and does the opposite of it: it unlocks when
  // locked and locks otherwise.
  const pressHandlers = useLongPress(onLock, onUnlock, isLock ? onUnlock : onLock);
  return (
    <Pressable
      accessibilityRole="switch"
      accessibilityLabel={language.strings('hold_to_unlock')}
      aria-checked={isLock}
      {...pressHandlers}
    >
      <Image source={isLock ? exerciseLock : exerciseUnLock} style={styles.button} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', height: BUTTON_SIZE },
  evenly: { justifyContent: 'space-evenly' },
  atEdges: { justifyContent: 'space-between' },
  button: { width: BUTTON_SIZE, height: BUTTON_SIZE },
  disc: { borderRadius: BUTTON_SIZE / 2, alignItems: 'center', justifyContent: 'center', gap: 6, padding: 4 },
  buttonText: { textAlign: 'center' },
  pauseIcon: { width: 25, height: 25 },
});
