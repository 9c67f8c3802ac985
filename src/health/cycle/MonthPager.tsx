import { GestureHandlerRefContext } from '@react-navigation/stack';
import { type ReactNode, useContext, useLayoutEffect, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { getSlideDuration } from '../../app/widgets/motion';

interface MonthPagerProps {
  width: number;
  height: number;
  /** Names the page in the middle: when it changes, the pages have been turned. */
  page: string;
  /**
   * -1 for the page before, 1 for the one behind. Only a page that rests takes taps: a browser makes a click of a
   * swipe with the mouse, too.
   */
  renderPage: (step: number, isResting: boolean) => ReactNode;
  onTurn: (step: number) => void;
}

const steps = [-1, 0, 1];
/** What a finger has to cover before it turns a page, rather than scrolls or taps. */
const threshold = 12;

/** A page between its neighbours, which a swipe brings into view: there is always a next one. */
export function MonthPager({ width, height, page, renderPage, onTurn }: MonthPagerProps) {
  const [offset] = useState(() => new Animated.Value(0));
  const [phase, setPhase] = useState<'resting' | 'swiping' | 'settling'>('resting');
  // biome-ignore lint/correctness/useExhaustiveDependencies: the new page takes the middle
  useLayoutEffect(() => offset.setValue(0), [page, offset]);

  const settle = (step: number) =>
    Animated.timing(offset, {
      toValue: -step * width,
      duration: getSlideDuration(150),
      useNativeDriver: false,
    }).start(() => {
      setPhase('resting');
      if (step !== 0) onTurn(step);
    });
  // It also begins at the page's edge, where it would take the user back.
  const backSwipe = useContext(GestureHandlerRefContext);
  const swipe = Gesture.Pan()
    .runOnJS(true)
    .activeOffsetX([-threshold, threshold])
    .failOffsetY([-threshold, threshold])
    .onStart(() => {
      // A page that still settles has been turned.
      offset.stopAnimation();
      setPhase('swiping');
    })
    .onUpdate(({ translationX }) => offset.setValue(translationX))
    .onEnd(({ translationX, velocityX }) => {
      const isFar = Math.abs(translationX + velocityX / 5) > width / 3;
      setPhase('settling');
      settle(isFar ? -Math.sign(translationX) : 0);
    });
  if (typeof backSwipe === 'object' && backSwipe) swipe.blocksExternalGesture(backSwipe);
  return (
    <GestureDetector gesture={swipe} touchAction="pan-y">
      <View style={[styles.window, { width, height }]}>
        <Animated.View
          style={[
            styles.pages,
            { width: width * steps.length, marginLeft: -width, transform: [{ translateX: offset }] },
          ]}
        >
          {steps.map((step) => (
            <View key={step} aria-hidden={step !== 0} style={{ width }}>
              {renderPage(step, phase === 'resting')}
            </View>
          ))}
        </Animated.View>
      </View>
    </GestureDetector>
  );
}

const styles = StyleSheet.create({
  window: { overflow: 'hidden' },
  pages: { flex: 1, flexDirection: 'row' },
});
