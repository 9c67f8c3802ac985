/*
 * Draws a row of colour circles in which one can be selected. A slot's place in `colorList` is its
 * identity: it's compared with `index`, picks the optional image and is reported along with the
 * colour. Empty slots keep their place as a dotted circle, so the indexes of the other slots stay
 * the same.
 */
import type { ReactNode } from 'react';
import { Image, type ImageSourcePropType, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { EMPTY_SLOT } from './hsv';

export interface ColorItem {
  color: string;
  /** Index of the slot with this colour. */
  index: number;
}

interface ColorSelectBarProps {
  /** Images to show instead of the colours. */
  imageList?: readonly ImageSourcePropType[];
  colorList: readonly string[];
  /**
   * A value that matches no slot, such as -1, leaves all of them unmarked.
   */
  index: number;
  onSuccessBlock: (item: ColorItem) => void;
}

/** Shows colours that can be selected. Empty slots can't be tapped. */
export function ColorSelectBar({ imageList, colorList, index, onSuccessBlock }: ColorSelectBarProps) {
  const { colorTheme, imageTheme } = useDynamicsContext().theme.theme;
  // Images get a larger circle than plain colours. With the inner circle 6 smaller, an image is 33
  // across and a colour 27.
  const outerCircleStyle = createCircleStyle(imageList ? 39 : 33);
  const renderColor = (color: string, slotIndex: number): ReactNode => {
    const isSelected = slotIndex === index;
    // Three nested circles form the ring: this colour outside, the view's background in between
    // and the content inside. Each is 3 smaller than the one around it, so each ring is 1.5 wide.
    const outerColor = isSelected ? colorTheme.customColorSelectColor : colorTheme.customColorUnSelectColor;
    const middleCircleStyle = createCircleStyle(outerCircleStyle.width - 3);
    const innerCircleStyle = createCircleStyle(outerCircleStyle.width - 6);
    return (
      <Pressable
        key={slotIndex}
        accessibilityRole="radio"
        accessibilityLabel={color}
        aria-checked={isSelected}
        onPress={() => onSuccessBlock({ color, index: slotIndex })}
        style={[styles.centered, outerCircleStyle, { backgroundColor: outerColor }]}
      >
        <View
          style={[styles.centered, middleCircleStyle, { backgroundColor: colorTheme.viewBackgroundColor }]}
        >
          {imageList?.[slotIndex] ? (
            <Image source={imageList[slotIndex]} style={innerCircleStyle} />
          ) : (
            <View style={[innerCircleStyle, { backgroundColor: color }]} />
          )}
        </View>
      </Pressable>
    );
  };
  // Uses the outer size, so that filling a slot doesn't shift the row.
  const renderEmptySlot = (slotIndex: number) => (
    <Image key={slotIndex} source={imageTheme.deviceCircleDottedLineIcon} style={outerCircleStyle} />
  );
  return (
    <View accessibilityRole="radiogroup" style={styles.bar}>
      {colorList.map((color, slotIndex) =>
        color === EMPTY_SLOT ? renderEmptySlot(slotIndex) : renderColor(color, slotIndex),
      )}
    </View>
  );
}

/**
 * A radius of half the size turns the square into a circle.
 */
const createCircleStyle = (size: number) => ({ width: size, height: size, borderRadius: size / 2 });

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', justifyContent: 'space-between' },
  centered: { alignItems: 'center', justifyContent: 'center' },
});
