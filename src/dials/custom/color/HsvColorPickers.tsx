/*
 * Holds the colour being mixed as hue, saturation and value, and lets a field and a hue slider
 * each change their part of it. Nothing reaches the caller while the user slides. The button
 * converts the mix to hex, adds it to the recent colours and reports it. Tapping a recent colour
 * reports it directly and leaves the mix as it is.
 */
import { useState } from 'react';
import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { Text } from '../../../app/widgets/Text';
import { WINDOW_WIDTH } from '../../../platform/windowSize';
import { ColorPickerSlider } from './ColorPickerSlider';
import { type ColorItem, ColorSelectBar } from './ColorSelectBar';
import { HsvSatValuePicker } from './HsvSatValuePicker';
import { addRecentColor, type Hsv, hsvToHex, type RecentColors } from './hsv';

interface HsvColorPickersProps {
  /** The colour of the time. It's marked if it's one of the recent colours. */
  currentColor: string;
  /**
   * Searched for `currentColor` by exact string comparison, so the same colour written in a
   * different letter case isn't marked.
   */
  recentColors: RecentColors;
  setRecentColors: (recentColors: RecentColors) => void;
  onSuccessBlock: (item: ColorItem) => void;
}

/**
 * Lets the user mix a colour. A button selects it and adds it to the most recent colours, which can be selected again.
 */
export function HsvColorPickers(props: HsvColorPickersProps) {
  const { currentColor, recentColors, setRecentColors, onSuccessBlock } = props;
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme, textTheme } = theme.theme;
  // Mixing starts at pure red, not at `currentColor`.
  const [hsv, setHsv] = useState<Hsv>({ hue: 0, saturation: 1, value: 1 });
  // The field sends saturation and value, the slider only the hue. Merging into the previous state
  // keeps the parts that a control doesn't send, even if several updates come before the next
  // render.
  const updateHsv = (changes: Partial<Hsv>) => setHsv((previousHsv) => ({ ...previousHsv, ...changes }));
  const addColor = () => {
    const color = hsvToHex(hsv);
    // The list belongs to the caller, which must store the new one for the added colour to appear
    // in the row.
    setRecentColors(addRecentColor(recentColors, color));
    // The index is fixed here, whereas a tap on a recent colour reports that colour's slot.
    // Callers have to treat both alike.
    onSuccessBlock({ color, index: 0 });
  };
  return (
    <View style={styles.picker}>
      <HsvSatValuePicker
        {...hsv}
        viewWidth={WINDOW_WIDTH - 48}
        size={180}
        pickerWidth={28}
        event={updateHsv}
      />
      <ColorPickerSlider
        hue={hsv.hue}
        barHeight={WINDOW_WIDTH - 48}
        barWidth={16}
        sliderSize={24}
        event={updateHsv}
      />
      <View style={styles.row}>
        <Pressable
          accessibilityRole="button"
          onPress={addColor}
          style={[styles.add, { borderColor: colorTheme.accentColor }]}
        >
          <Image source={imageTheme.deviceColorAddIcon} style={styles.icon} />
          <Text numberOfLines={1} style={[textTheme.textTitle1, styles.text]}>
            {language.strings('addTo')}
          </Text>
        </Pressable>
        <View style={styles.recent}>
          <ColorSelectBar
            colorList={recentColors}
            index={recentColors.indexOf(currentColor)}
            onSuccessBlock={onSuccessBlock}
          />
        </View>
      </View>
    </View>
  );
}

/**
 * At a window width of 400, the field and the slider are 352 wide. The button takes 112 and the
 * recent colours 224, which leaves 16 between them.
 */
const styles = StyleSheet.create({
  picker: { alignSelf: 'center', gap: 16 },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', height: 56 },
  add: {
    width: 0.28 * WINDOW_WIDTH,
    height: 56,
    borderRadius: 28,
    borderWidth: 1,
    gap: 4,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
  },
  icon: { width: 24, height: 24 },
  text: { textTransform: 'uppercase' },
  recent: { width: 0.56 * WINDOW_WIDTH },
});
