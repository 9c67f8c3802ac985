import { StyleSheet } from 'react-native';
import Svg, { Defs, LinearGradient, Rect, Stop } from 'react-native-svg';

interface GradientProps {
  /** Colours at equal distances, from left to right or from top to bottom. */
  colors: readonly string[];
  isVertical?: boolean;
  /** Must be unique on the screen. */
  id: string;
  radius: number;
}

/** Fills its parent with a colour gradient. */
export function Gradient({ colors, isVertical = false, id, radius }: GradientProps) {
  return (
    <Svg style={StyleSheet.absoluteFill} width="100%" height="100%">
      <Defs>
        <LinearGradient id={id} x1="0" y1="0" x2={isVertical ? '0' : '1'} y2={isVertical ? '1' : '0'}>
          {colors.map((color, index) => {
            const offset = index / (colors.length - 1);
            const isTransparent = /^#......00$/.test(color);
            return (
              <Stop
                key={offset}
                offset={offset}
                stopColor={color.slice(0, 7)}
                stopOpacity={isTransparent ? 0 : 1}
              />
            );
          })}
        </LinearGradient>
      </Defs>
      <Rect width="100%" height="100%" rx={radius} fill={`url(#${id})`} />
    </Svg>
  );
}
