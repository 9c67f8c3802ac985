/*
 * Draws a row of round radio buttons, and reports a tapped one with its colour and position. It
 * keeps no selection of its own: the caller passes `index` and has to change it for the
 * highlighted ring to move. Positions that hold `NO_COLOUR` become dotted circles.
 */
import type { ReactNode } from 'react';
import { Image, type ImageSourcePropType, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { NO_COLOUR } from './hsv';

export interface ColourItem {
  color: string;
  /** The slot that it comes from. */
  index: number;
}

interface ColorSelectBarProps {
  /** Drawn in place of the colours. */
  imageList?: readonly ImageSourcePropType[];
  /**
   * Decides how many slots there are, even with images. A tap reports the colour from here, not
   * the image.
   */
  colorList: readonly string[];
  index: number;
  onSuccessBlock: (item: ColourItem) => void;
}

/** Colours to choose from. A slot without one takes no taps. */
export function ColorSelectBar({ imageList, colorList, index, onSuccessBlock }: ColorSelectBarProps) {
  const { colorTheme, imageTheme } = useDynamicsContext().theme.theme;
  // Each of the three nested circles is 3 points smaller than the one around it, which leaves a
  // rim of 1.5 points: 33, 30 and 27, or 39, 36 and 33 with images.
  const ring = circle(imageList ? 39 : 33);
  const slot = (color: string, number: number): ReactNode => {
    const isSelected = number === index;
    const ringColour = isSelected ? colorTheme.customColorSelectColor : colorTheme.customColorUnSelectColor;
    const disc = circle(ring.width - 3);
    const inner = circle(ring.width - 6);
    // The position is the key, since the same colour can be in the list twice.
    return (
      <Pressable
        key={number}
        accessibilityRole="radio"
        accessibilityLabel={color}
        aria-checked={isSelected}
        onPress={() => onSuccessBlock({ color, index: number })}
        style={[styles.middle, ring, { backgroundColor: ringColour }]}
      >
        <View style={[styles.middle, disc, { backgroundColor: colorTheme.viewBackgroundColor }]}>
          {imageList?.[number] ? (
            <Image source={imageList[number]} style={inner} />
          ) : (
            <View style={[inner, { backgroundColor: color }]} />
          )}
        </View>
      </Pressable>
    );
  };
  // Has the size of a ring, so the row doesn't shift when the slot gets a colour.
  const empty = (number: number) => (
    <Image key={number} source={imageTheme.deviceCircleDottedLineIcon} style={ring} />
  );
  return (
    <View accessibilityRole="radiogroup" style={styles.bar}>
      {colorList.map((color, number) => (color === NO_COLOUR ? empty(number) : slot(color, number)))}
    </View>
  );
}

const circle = (size: number) => ({ width: size, height: size, borderRadius: size / 2 });

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', justifyContent: 'space-between' },
  middle: { alignItems: 'center', justifyContent: 'center' },
});
