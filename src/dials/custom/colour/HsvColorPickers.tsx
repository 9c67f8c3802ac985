/*
 * Holds the colour being mixed, hands it to two sliders and takes their changes back through
 * `mix`. Sliding changes only local state. The caller hears of a colour through `onSuccessBlock`,
 * either when the user adds the mix or when he taps a recent one. The recent colours and the
 * selection start afresh when the component is mounted again.
 */
import { useState } from 'react';
import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { Text } from '../../../app/widgets/Text';
import { width } from '../../../platform/windowSize';
import { ColorPickerSlider } from './ColorPickerSlider';
import { ColorSelectBar, type ColourItem } from './ColorSelectBar';
import { HsvSatValuePicker } from './HsvSatValuePicker';
import { colourText, type Hsv, NO_RECENT_COLOURS, withColour } from './hsv';

/** Lets the user mix a colour. It counts once he adds it, and can be taken again from those added last. */
export function HsvColorPickers({ onSuccessBlock }: { onSuccessBlock: (item: ColourItem) => void }) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme, textTheme } = theme.theme;
  // Pure red, #ff0000.
  const [hsv, setHsv] = useState<Hsv>({ hue: 0, saturation: 1, value: 1 });
  const [recent, setRecent] = useState(NO_RECENT_COLOURS);
  const [selected, setSelected] = useState(0);
  // Merges into the latest state, so a slider can leave out what it doesn't change: the field
  // sends saturation and value, and the hue stays.
  const mix = (part: Partial<Hsv>) => setHsv((before) => ({ ...before, ...part }));
  const add = () => {
    const color = colourText(hsv);
    // Drops the last of the five entries, which is an empty slot until five colours were added.
    // Adding the same colour twice fills two slots.
    setRecent(withColour(recent, color));
    // The new colour stands at the start of the list, hence 0.
    onSuccessBlock({ color, index: 0 });
  };
  return (
    <View style={styles.picker}>
      <HsvSatValuePicker {...hsv} viewWidth={width - 48} size={180} pickerWidth={28} event={mix} />
      <ColorPickerSlider hue={hsv.hue} barHeight={width - 48} barWidth={16} sliderSize={24} event={mix} />
      <View style={styles.row}>
        <Pressable
          accessibilityRole="button"
          onPress={add}
          style={[styles.add, { borderColor: colorTheme.accentColor }]}
        >
          <Image source={imageTheme.deviceColorAddIcon} style={styles.icon} />
          <Text numberOfLines={1} style={[textTheme.textTitle1, styles.text]}>
            {language.strings('addTo')}
          </Text>
        </Pressable>
        <View style={styles.recent}>
          <ColorSelectBar
            colorList={recent}
            index={selected}
            onSuccessBlock={(item) => {
              setSelected(item.index);
              onSuccessBlock(item);
            }}
          />
        </View>
      </View>
    </View>
  );
}

/**
 * In a window of 400 points the sliders are 352 wide. The button takes 112 and the recent colours
 * take 224, so 16 remain between them.
 */
const styles = StyleSheet.create({
  picker: { alignSelf: 'center', gap: 16 },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', height: 56 },
  add: {
    width: 0.28 * width,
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
  recent: { width: 0.56 * width },
});
