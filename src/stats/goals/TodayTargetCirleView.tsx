import { Image, StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { useDynamicsContext } from '../../app/context/dynamics';
import type { GoalProgress } from './goals';
import { fullArcDegrees, getArcPath, getReachedDegrees, getRingRadius, type RingSizes } from './ringArcs';

export interface TodayTargetCirleViewProps {
  /** The reached share of each goal. */
  datasource?: Partial<GoalProgress>;
  /** The sizes of the rings and the gaps between them. */
  circleSize: RingSizes;
  /** Whether to leave out the icons at the start of the rings. */
  isHideImage?: boolean;
  /** Whether the rings are on a highlighted background, which needs other colours. */
  isToday?: boolean;
}

/**
 * Shows the daily goals as three rings. From outside to inside: calories, exercise time, and how often the user stood
 * up.
 */
export function TodayTargetCirleView(props: TodayTargetCirleViewProps) {
  const { datasource, circleSize, isHideImage = false, isToday = false } = props;
  const { colorTheme, imageTheme } = useDynamicsContext().theme.theme;
  const { size, circleWidth } = circleSize;
  const center = size / 2;
  const trackColor = isToday ? colorTheme.todayTargetThreeCirBgColor : colorTheme.homeThreeRingBagColor;
  const highlightColor = isToday ? colorTheme.todayTargetThreeCirFoColor : undefined;
  const rings = [
    { progress: datasource?.heat, color: colorTheme.homeCalRingColor, icon: imageTheme.homeEveryKl },
    {
      progress: datasource?.exercise,
      color: colorTheme.homeSportTimeRingColor,
      icon: imageTheme.homeEverySportTime,
    },
    {
      progress: datasource?.stand,
      color: colorTheme.homeSportStandRingColor,
      icon: imageTheme.homeEveryStand,
    },
  ].map((ring, index) => ({
    ...ring,
    radius: getRingRadius(circleSize, index),
    reachedDegrees: getReachedDegrees(ring.progress),
  }));
  const strokeProps = { fill: 'none', strokeWidth: circleWidth, strokeLinecap: 'round' } as const;
  const iconSize = circleWidth - 1;
  return (
    <View style={{ width: size, height: size }}>
      <Svg width={size} height={size}>
        {rings.map(({ radius }) => (
          <Path
            key={radius}
            {...strokeProps}
            d={getArcPath(center, radius, fullArcDegrees)}
            stroke={trackColor}
          />
        ))}
        {rings.map(
          ({ radius, reachedDegrees, color }) =>
            reachedDegrees > 0 && (
              <Path
                key={radius}
                {...strokeProps}
                d={getArcPath(center, radius, reachedDegrees)}
                stroke={highlightColor ?? color}
              />
            ),
        )}
      </Svg>
      {!isHideImage &&
        rings.map(({ radius, icon }) => (
          <Image
            key={radius}
            source={icon}
            resizeMode="contain"
            style={[
              styles.icon,
              { width: iconSize, height: iconSize, left: center - 5, top: center - radius - circleWidth / 2 },
            ]}
          />
        ))}
    </View>
  );
}

const styles = StyleSheet.create({ icon: { position: 'absolute' } });
