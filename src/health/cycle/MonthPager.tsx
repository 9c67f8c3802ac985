import { GestureHandlerRefContext } from '@react-navigation/stack';
import { type ReactNode, useContext, useLayoutEffect, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { getSlideDuration } from '../../app/widgets/motion';

interface MonthPagerProps {
  width: number;
  height: number;
  /** Names the page in the middle: when it changes, the pages have been turned. */
  pageKey: string;
  /**
   * -1 for the page before, 1 for the one behind. Only a page that rests takes taps: a browser makes a click of a
   * swipe with the mouse, too.
   */
  renderPage: (pageOffset: number, isIdle: boolean) => ReactNode;
  onPageChange: (pageOffset: number) => void;
}

const pageOffsets = [-1, 0, 1];
/** What a finger has to cover before it turns a page, rather than scrolls or taps. */
const SWIPE_THRESHOLD = 12;

/** A page between its neighbours, which a swipe brings into view: there is always a next one. */
export function MonthPager({ width, height, pageKey, renderPage, onPageChange }: MonthPagerProps) {
  const [offset] = useState(() => new Animated.Value(0));
  const [phase, setPhase] = useState<'idle' | 'swiping' | 'settling'>('idle');
  // biome-ignore lint/correctness/useExhaustiveDependencies: the new page takes the middle
  useLayoutEffect(() => offset.setValue(0), [pageKey, offset]);

  const slideTo = (pageOffset: number) =>
    Animated.timing(offset, {
      toValue: -pageOffset * width,
      duration: getSlideDuration(150),
      useNativeDriver: false,
    }).start(() => {
      setPhase('idle');
      if (pageOffset !== 0) onPageChange(pageOffset);
    });
  // It also begins at the page's edge, where it would take the user back.
  const backGestureRef = useContext(GestureHandlerRefContext);
  const swipeGesture = Gesture.Pan()
    .runOnJS(true)
    .activeOffsetX([-SWIPE_THRESHOLD, SWIPE_THRESHOLD])
    .failOffsetY([-SWIPE_THRESHOLD, SWIPE_THRESHOLD])
    .onStart(() => {
      // A page that still settles has been turned.
      offset.stopAnimation();
      setPhase('swiping');
    })
    .onUpdate(({ translationX }) => offset.setValue(translationX))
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
            { width: width * pageOffsets.length, marginLeft: -width, transform: [{ translateX: offset }] },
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
