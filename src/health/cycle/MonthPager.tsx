import { GestureHandlerRefContext } from '@react-navigation/stack';
import { type ReactNode, useContext, useLayoutEffect, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { getSlideDuration } from '../../app/widgets/motion';

interface MonthPagerProps {
  width: number;
  height: number;
  /** Identifies the current page. When it changes, the new page is centred. */
  pageKey: string;
  /**
   * Renders the previous (-1), current (0) or next (1) page. Ignore taps unless `isIdle` is true, because in browsers,
   * a swipe with the mouse also causes a click.
   */
  renderPage: (pageOffset: number, isIdle: boolean) => ReactNode;
  onPageChange: (pageOffset: number) => void;
}

const pageOffsets = [-1, 0, 1];
/** How far a finger must move before it changes the page instead of scrolling or tapping. */
const SWIPE_THRESHOLD = 12;

/** Shows one page at a time. A swipe changes to the previous or next one. There is no first or last page. */
export function MonthPager({ width, height, pageKey, renderPage, onPageChange }: MonthPagerProps) {
  const [offsetX] = useState(() => new Animated.Value(0));
  const [phase, setPhase] = useState<'idle' | 'swiping' | 'settling'>('idle');
  // biome-ignore lint/correctness/useExhaustiveDependencies: centre the new page
  useLayoutEffect(() => offsetX.setValue(0), [pageKey, offsetX]);

  const slideTo = (pageOffset: number) =>
    Animated.timing(offsetX, {
      toValue: -pageOffset * width,
      duration: getSlideDuration(150),
      useNativeDriver: false,
    }).start(() => {
      setPhase('idle');
      if (pageOffset !== 0) onPageChange(pageOffset);
    });
  // A swipe from the edge of the screen would otherwise also close the screen.
  const backGestureRef = useContext(GestureHandlerRefContext);
  const swipeGesture = Gesture.Pan()
    .runOnJS(true)
    .activeOffsetX([-SWIPE_THRESHOLD, SWIPE_THRESHOLD])
    .failOffsetY([-SWIPE_THRESHOLD, SWIPE_THRESHOLD])
    .onStart(() => {
      // If the last animation is still running, stopping it completes its page change.
      offsetX.stopAnimation();
      setPhase('swiping');
    })
    .onUpdate(({ translationX }) => offsetX.setValue(translationX))
    .onEnd(({ translationX, velocityX }) => {
      const shouldChangePage = Math.abs(translationX + velocityX / 5) > width / 3;
      setPhase('settling');
      slideTo(shouldChangePage ? -Math.sign(translationX) : 0);
    });
  if (typeof backGestureRef === 'object' && backGestureRef)
    swipeGesture.blocksExternalGesture(backGestureRef);
  return (
    <GestureDetector gesture={swipeGesture} touchAction="pan-y">
      <View style={[styles.window, { width, height }]}>
        <Animated.View
          style={[
            styles.pages,
            { width: width * pageOffsets.length, marginLeft: -width, transform: [{ translateX: offsetX }] },
          ]}
        >
          {pageOffsets.map((pageOffset) => (
            <View key={pageOffset} aria-hidden={pageOffset !== 0} style={{ width }}>
              {renderPage(pageOffset, phase === 'idle')}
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
