/*
 * Converts between touches in pixels and a position given as fractions of the two axes. The caller
 * owns the position: each touch or movement reports a new point through `onSlide`, and the thumb
 * moves when that point comes back as `x` and `y`. Only the start of the current drag is kept
 * here.
 */
import { type ReactNode, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { getFractionAfterDrag, getPointAtTouch, getThumbOffset, type Point } from './sliderPosition';

interface SliderProps extends Point {
  width: number;
  height: number;
  thumbSize: number;
  thumbColor: string;
  onSlide: (point: Point) => void;
  /** The background over which the thumb moves, for example a colour gradient. */
  children: ReactNode;
}

/** Shows a thumb that can be moved in two dimensions, or along a bar if `height` is the same as `thumbSize`. */
export function Slider({ x, y, width, height, thumbSize, thumbColor, onSlide, children }: SliderProps) {
  const { customHsvBorderColor } = useDynamicsContext().theme.theme.colorTheme;
  // A ref, because the position must outlast the renders that `onSlide` causes during a drag, and
  // changing it needn't cause another.
  const startPosition = useRef<Point>({ x, y });
  const horizontalAxis = { length: width, thumbSize };
  const verticalAxis = { length: height, thumbSize };
  // With no minimum distance, a drag starts without a threshold to overcome. The callbacks have to
  // run on the JS thread, since they use the ref and call the parent's function.
  const panGesture = Gesture.Pan()
    .runOnJS(true)
    .minDistance(0)
    .onBegin((touch) => {
      // The translation counts from the start of the gesture, so later updates need the fraction
      // from that moment. Adding it to the current `x` would count movement twice: after
      // translations of 10 and then 20, the thumb would have moved by 30.
      startPosition.current = getPointAtTouch({ x: horizontalAxis, y: verticalAxis }, { x, y }, touch);
      onSlide(startPosition.current);
    })
    .onUpdate(({ translationX, translationY }) =>
      onSlide({
        x: getFractionAfterDrag(horizontalAxis, startPosition.current.x, translationX),
        y: getFractionAfterDrag(verticalAxis, startPosition.current.y, translationY),
      }),
    );
  // Derived from the props alone, so the thumb also follows changes that don't come from a touch.
  const thumbPosition = {
    left: getThumbOffset(horizontalAxis, x),
    top: getThumbOffset(verticalAxis, y),
    width: thumbSize,
    height: thumbSize,
  };
  // Scales with the thumb: a size of 24 gives a radius of 12 and a border of 2.4.
  const thumbStyle = {
    borderRadius: thumbSize / 2,
    borderWidth: thumbSize / 10,
    borderColor: customHsvBorderColor,
  };
  return (
    <GestureDetector gesture={panGesture}>
      <View style={{ width, height }}>
        {children}
        <View style={[styles.thumb, thumbPosition, thumbStyle, { backgroundColor: thumbColor }]} />
      </View>
    </GestureDetector>
  );
}

/**
 * The thumb lets touches through to the area that it covers.
 */
const styles = StyleSheet.create({ thumb: { position: 'absolute', pointerEvents: 'none' } });
