import { StyleSheet } from 'react-native';
import Svg, { Defs, LinearGradient, Rect, Stop } from 'react-native-svg';

interface GradientProps {
  /** Evenly spaced, from the left or from the top. */
  colours: readonly string[];
  isUpright?: boolean;
  /** Names it apart from the others on the screen. */
  id: string;
  radius: number;
}

/** Fills what it stands in. */
export function Gradient({ colours, isUpright = false, id, radius }: GradientProps) {
  return (
    <Svg style={StyleSheet.absoluteFill} width="100%" height="100%">
      <Defs>
        <LinearGradient id={id} x1="0" y1="0" x2={isUpright ? '0' : '1'} y2={isUpright ? '1' : '0'}>
          {colours.map((colour, index) => {
            const offset = index / (colours.length - 1);
            const isClear = /^#......00$/.test(colour);
            return (
              <Stop
                key={offset}
                offset={offset}
                stopColor={colour.slice(0, 7)}
                stopOpacity={isClear ? 0 : 1}
              />
            );
          })}
        </LinearGradient>
      </Defs>
      <Rect width="100%" height="100%" rx={radius} fill={`url(#${id})`} />
    </Svg>
  );
}
