import { useEffect, useRef, useState } from 'react';
import { Animated, Image, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { getSlideDuration } from '../../../app/widgets/motion';
import { Text } from '../../../app/widgets/Text';
import { width } from '../../../platform/windowSize';
import type { Phase } from '../course';
import type { ExerciseDuration } from '../ExerciseDuration';
import type { ExerciseState } from '../exerciseState';
import { HoldToEnd } from './HoldToEnd';
import { useHold } from './useHold';

const SIZE = 0.27 * (width - 40);
const SLIDE_MS = 250;
/** From each other, and a little past the middle when they meet again. */
const APART = 1;
const MET = -3 / 8;

/** A workout begins with the buttons of one that runs. */
const fromStart: readonly Phase[] = ['waiting', 'countdown', 'running'];

/** Pause and lock; during a pause end, resume and lock. */
export function WorkoutButtons({ model, state }: { model: ExerciseDuration; state: ExerciseState }) {
  const { isLock, course } = state;
  const { isSpread, end, resume } = useSpread(!fromStart.includes(course.phase));
  return (
    <View style={[styles.row, isSpread ? styles.atEdges : styles.evenly]}>
      {isSpread ? (
        <>
          <Animated.View style={end}>
            <HoldToEnd
              size={SIZE}
              disabled={isLock || course.phase !== 'paused'}
              isPressed={state.isEndPressed}
              onPressIn={model.pressEnd}
              onPressOut={model.releaseEnd}
            />
          </Animated.View>
          <Animated.View style={resume}>
            <ResumeButton disabled={isLock} onPress={model.pauseOrResume} />
          </Animated.View>
        </>
      ) : (
        <PauseButton disabled={isLock} onPress={model.pauseOrResume} />
      )}
      <LockButton isLock={isLock} onLock={model.lock} onUnlock={model.unlock} />
    </View>
  );
}

/** The buttons of a pause slide out of the middle, and back into it when the workout goes on. */
function useSpread(isPaused: boolean) {
  const [isSpread, setIsSpread] = useState(isPaused);
  const [distance] = useState(() => new Animated.Value(isPaused ? APART : 0));
  const isFirst = useRef(true);
  useEffect(() => {
    if (isFirst.current) {
      isFirst.current = false;
      return undefined;
    }
    if (isPaused) {
      setIsSpread(true);
      distance.setValue(0);
    }
    const toValue = isPaused ? APART : MET;
    const slide = Animated.timing(distance, {
      toValue,
      duration: getSlideDuration(SLIDE_MS),
      useNativeDriver: false,
    });
    slide.start(({ finished }) => finished && !isPaused && setIsSpread(false));
    return () => slide.stop();
  }, [isPaused, distance]);

  const from = (side: number) => ({
    transform: [
      { translateX: distance.interpolate({ inputRange: [0, 1], outputRange: [(side * SIZE) / 2, 0] }) },
    ],
  });
  return { isSpread, end: from(1), resume: from(-1) };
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
      <Image source={imageTheme.exerciseSuspend} style={styles.sign} />
      <Text numberOfLines={1} style={textTheme.sportUnitTitle}>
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

function LockButton({ isLock, onLock, onUnlock }: LockButtonProps) {
  const { theme, language } = useDynamicsContext();
  const { exerciseLock, exerciseUnLock } = theme.theme.imageTheme;
  const presses = useHold(onLock, onUnlock, isLock ? onUnlock : onLock);
  return (
    <Pressable
      accessibilityRole="switch"
      accessibilityLabel={language.strings('hold_to_unlock')}
      aria-checked={isLock}
      {...presses}
    >
      <Image source={isLock ? exerciseLock : exerciseUnLock} style={styles.button} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', height: SIZE },
  evenly: { justifyContent: 'space-evenly' },
  atEdges: { justifyContent: 'space-between' },
  button: { width: SIZE, height: SIZE },
  disc: { borderRadius: SIZE / 2, alignItems: 'center', justifyContent: 'center', gap: 6, padding: 8 },
  sign: { width: 25, height: 25 },
});
