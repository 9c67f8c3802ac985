/*
 * Draws a value as an open ring with the number and its level inside and the title below. Two
 * circles with the same shape lie on each other: the grey one shows the whole scale, the coloured
 * one the share reached.
 */
import { StyleSheet, View } from 'react-native';
import Svg, { Circle } from 'react-native-svg';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Text } from '../../app/widgets/Text';

interface GaugeRingProps {
  size: number;
  strokeWidth: number;
  /** 0 to 5 */
  value: number;
  level: string;
  title: string;
}

const HIGHEST = 5;
/** The ring is open at its foot. */
const VISIBLE = 0.745;
/**
 * An SVG circle starts at the right and runs clockwise. The opening takes 0.255 of 360 degrees, or
 * 91.8; turning the start to 90 + 45.9 = 135.9 degrees centres it at the foot.
 */
const START_ANGLE = 90 + (360 * (1 - VISIBLE)) / 2;

/** An effect on a scale up to five. */
export function GaugeRing({ size, strokeWidth, value, level, title }: GaugeRingProps) {
  const { textTheme } = useDynamicsContext().theme.theme;
  // The number, the label and the arc all use the limited value, so 5.7 appears as 5.0 with a full
  // ring.
  const shown = Math.min(Math.max(value, 0), HIGHEST);
  // Half of the stroke lies outside the radius; without subtracting it, the edge would be cut off.
  const radius = (size - strokeWidth) / 2;
  const round = 2 * Math.PI * radius;
  // The gap is as long as the whole circle, so the dash can't appear a second time.
  const arc = (share: number) => `${round * VISIBLE * share} ${round}`;
  const ring = {
    cx: size / 2,
    cy: size / 2,
    r: radius,
    strokeWidth,
    strokeLinecap: 'round',
    fill: 'none',
  } as const;
  return (
    <View accessible accessibilityLabel={`${title}: ${shown.toFixed(1)}, ${level}`} style={styles.place}>
      <View style={{ width: size, height: size }}>
        <Svg width={size} height={size} style={{ transform: [{ rotate: `${START_ANGLE}deg` }] }}>
          <Circle {...ring} stroke="#c7c6ca" strokeDasharray={arc(1)} />
          <Circle {...ring} stroke="#FB471F" strokeDasharray={arc(shown / HIGHEST)} />
        </Svg>
        <View style={[StyleSheet.absoluteFill, styles.texts]}>
          <Text style={textTheme.textTitle8}>{shown.toFixed(1)}</Text>
          <Text style={[textTheme.textTitle1, styles.level]}>{level}</Text>
        </View>
      </View>
      <Text style={textTheme.textTitle1}>{title}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  place: { alignItems: 'center', gap: 4 },
  texts: { alignItems: 'center', justifyContent: 'center', paddingHorizontal: 16 },
  level: { textAlign: 'center', fontSize: 11 },
});
