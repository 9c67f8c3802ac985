/*
 * Draws a column of round buttons over the map's top right corner and turns presses into calls on
 * the map. `useBearing` copies the map's rotation into React state, which decides whether the
 * compass shows and how far its needle turns. Pressing the compass doesn't set that state; the
 * change arrives with the map's `rotate` events.
 */
import type { Map as GlMap } from 'maplibre-gl';
import { useEffect, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { useDynamicsContext } from '../../context/dynamics';
import { Text } from '../Text';

interface MapButtonsProps {
  readonly map: GlMap;
  /**
   * The column starts 10 below this inset.
   */
  readonly topInset: number;
  /**
   * Even if true, the compass stays hidden while the bearing is 0.
   */
  readonly hasCompass: boolean;
  readonly hasZoomButtons: boolean;
}

/** Shows buttons for users with a mouse, who can't zoom and rotate the map with their fingers. */
export function MapButtons({ map, topInset, hasCompass, hasZoomButtons }: MapButtonsProps) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  // The needle turns the opposite way: a bearing of 30 rotates it by -30 degrees, so its
  // accent-coloured tip keeps pointing north.
  const bearing = useBearing(map);
  const buttonStyle = [styles.button, { backgroundColor: colorTheme.viewBackgroundColor }];
  return (
    <View style={[styles.column, { top: topInset + 10 }]}>
      {hasCompass && bearing !== 0 && (
        <Pressable
          accessibilityRole="button"
          aria-label="N"
          style={buttonStyle}
          onPress={() => map.resetNorth()}
        >
          <Svg
            width={24}
            height={24}
            viewBox="0 0 24 24"
            style={{ transform: [{ rotate: `${-bearing}deg` }] }}
          >
            <Path d="M12 2 L16 12 H8 Z" fill={colorTheme.accentColor} />
            <Path d="M12 22 L16 12 H8 Z" fill={textTheme.textTitle1.color} />
          </Svg>
        </Pressable>
      )}
      {hasZoomButtons && (
        <>
          <Pressable accessibilityRole="button" style={buttonStyle} onPress={() => map.zoomIn()}>
            <Text style={[textTheme.textTitle1, styles.symbol]}>+</Text>
          </Pressable>
          <Pressable accessibilityRole="button" style={buttonStyle} onPress={() => map.zoomOut()}>
            <Text style={[textTheme.textTitle1, styles.symbol]}>−</Text>
          </Pressable>
        </>
      )}
    </View>
  );
}

/** Returns the map's rotation in degrees. */
function useBearing(map: GlMap): number {
  // Read at the start too, because a map that is already rotated may not send an event.
  const [bearing, setBearing] = useState(map.getBearing());
  useEffect(() => {
    const { unsubscribe } = map.on('rotate', () => setBearing(map.getBearing()));
    // Runs on unmount or when another map is passed, so the old map no longer updates the state.
    return unsubscribe;
  }, [map]);
  return bearing;
}

const styles = StyleSheet.create({
  column: { position: 'absolute', right: 10, gap: 8 },
  symbol: { fontSize: 24, lineHeight: 28 },
  button: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
});
