/*
 * Draws two arcs with the same geometry on top of each other: a grey one for the whole scale and a
 * coloured one for the value. Both are circles with a single dash, turned so that the gap is
 * centred at the bottom.
 */
import { StyleSheet, View } from 'react-native';
import Svg, { Circle } from 'react-native-svg';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Text } from '../../app/widgets/Text';

interface GaugeRingProps {
  size: number;
  strokeWidth: number;
  /** From 0 to 5. */
  value: number;
  levelName: string;
  title: string;
}

const MAX_VALUE = 5;
/** Visible share of the ring, which is open at the bottom. */
const VISIBLE_FRACTION = 0.745;
/**
 * An SVG circle starts at three o'clock and runs clockwise. 90 degrees move the start to the
 * bottom, and half of the gap of 91.8 degrees moves it on to 135.9.
 */
const START_ANGLE = 90 + (360 * (1 - VISIBLE_FRACTION)) / 2;

/** Shows a training effect on a scale from 0 to 5. */
export function GaugeRing({ size, strokeWidth, value, levelName, title }: GaugeRingProps) {
  const { textTheme } = useDynamicsContext().theme.theme;
  const clampedValue = Math.min(Math.max(value, 0), MAX_VALUE);
  // The stroke is centred on the radius, so half of it would be cut off without the subtraction. A
  // size of 120 and a stroke of 7 give 56.5.
  const radius = (size - strokeWidth) / 2;
  const circumference = 2 * Math.PI * radius;
  // The gap is as long as the circumference, so the dash can't repeat. A value of 2.5 fills 0.745
  // * 0.5 = 0.3725 of the circle.
  const getDashArray = (fraction: number) =>
    `${circumference * VISIBLE_FRACTION * fraction} ${circumference}`;
  const circleProps = {
    cx: size / 2,
    cy: size / 2,
    r: radius,
    strokeWidth,
    strokeLinecap: 'round',
    fill: 'none',
  } as const;
  return (
    <View
      accessible
      accessibilityLabel={`${title}: ${clampedValue.toFixed(1)}, ${levelName}`}
      style={styles.container}
    >
      <View style={{ width: size, height: size }}>
        <Svg width={size} height={size} style={{ transform: [{ rotate: `${START_ANGLE}deg` }] }}>
          <Circle {...circleProps} stroke="#c7c6ca" strokeDasharray={getDashArray(1)} />
          <Circle
            {...circleProps}
            stroke="#FB471F"
            strokeDasharray={getDashArray(clampedValue / MAX_VALUE)}
          />
        </Svg>
        <View style={[StyleSheet.absoluteFill, styles.texts]}>
          <Text style={textTheme.textTitle8}>{clampedValue.toFixed(1)}</Text>
          <Text style={[textTheme.textTitle1, styles.level]}>{levelName}</Text>
        </View>
      </View>
      <Text style={textTheme.textTitle1}>{title}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  container: { alignItems: 'center', gap: 4 },
  texts: { alignItems: 'center', justifyContent: 'center', paddingHorizontal: 16 },
  level: { textAlign: 'center', fontSize: 11 },
});
