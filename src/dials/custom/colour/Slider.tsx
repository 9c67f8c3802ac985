/*
 * Turns a pan gesture into positions from 0 to 1 in both directions. The position belongs to the
 * caller: `onSlide` only reports a new one, and the thumb moves when it comes back as `x` and `y`.
 */
import { type ReactNode, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { type Point, partAfter, pointAtTouch, thumbStart } from './slide';

interface SliderProps extends Point {
  width: number;
  height: number;
  thumb: number;
  thumbColour: string;
  onSlide: (point: Point) => void;
  /** What lies under the thumb. */
  children: ReactNode;
}

/** A thumb to move over a field, or along a bar that is not higher than it. */
export function Slider({ x, y, width, height, thumb, thumbColour, onSlide, children }: SliderProps) {
  const { customHsvBorderColor } = useDynamicsContext().theme.theme.colorTheme;
  // Where the drag began. It's a ref, so it survives the renders during a drag. The translation
  // counts from the start of the gesture: at a width of 300 and a start of 0.25, 30 and then 60
  // points give 0.35 and 0.45.
  const start = useRef<Point>({ x, y });
  const across = { length: width, thumb };
  const down = { length: height, thumb };
  // The handlers run on the JavaScript thread, because they write a ref and call the caller's
  // function.
  const slide = Gesture.Pan()
    .runOnJS(true)
    .minDistance(0)
    .onBegin((touch) => {
      start.current = pointAtTouch({ x: across, y: down }, { x, y }, touch);
      onSlide(start.current);
    })
    .onUpdate(({ translationX, translationY }) =>
      onSlide({
        x: partAfter(across, start.current.x, translationX),
        y: partAfter(down, start.current.y, translationY),
      }),
    );
  // In a bar lower than the thumb, `top` is negative, which centres the thumb at 0.5: (16 - 24) ×
  // 0.5 = -4.
  const place = { left: thumbStart(across, x), top: thumbStart(down, y), width: thumb, height: thumb };
  const look = { borderRadius: thumb / 2, borderWidth: thumb / 10, borderColor: customHsvBorderColor };
  return (
    <GestureDetector gesture={slide}>
      <View style={{ width, height }}>
        {children}
        <View style={[styles.thumb, place, look, { backgroundColor: thumbColour }]} />
      </View>
    </GestureDetector>
  );
}

const styles = StyleSheet.create({ thumb: { position: 'absolute', pointerEvents: 'none' } });
