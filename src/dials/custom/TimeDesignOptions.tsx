/*
 * Connects the controls for the time's design with `model`, which receives the changes, and
 * `design`, which holds the current values. Preset colours go straight to the model, while the
 * slot for a mixed colour opens a sheet with the colour picker. The picker's result is stored
 * under that slot. Position and style are reported as indexes, and the position is an index within
 * the selected style's list.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Sheet } from '../../app/widgets/Sheet';
import { Text } from '../../app/widgets/Text';
import type { CustomDialItem } from '../../platform/DataCache';
import type { CustomDialScreen } from './CustomDialScreen';
import { ColorSelectBar } from './color/ColorSelectBar';
import { HsvColorPickers } from './color/HsvColorPickers';
import type { RecentColors } from './color/hsv';
import { DialPositionStateBar } from './DialPositionStateBar';
import { DialRecommdStyleStateBar } from './DialRecommdStyleStateBar';

interface TimeDesignOptionsProps {
  pid: string;
  design: CustomDialItem;
  /**
   * `setPosition` and `setStyle` are handed over as plain functions, so they must work without
   * being called on `model`.
   */
  model: CustomDialScreen;
  /**
   * The caller owns this list. It's only passed through to the picker, which hands back a
   * replacement by way of `setRecentColors`.
   */
  recentColors: RecentColors;
  setRecentColors: (recentColors: RecentColors) => void;
}

/** Index of the slot for a colour that the user has mixed. */
const MIXED_COLOR_INDEX = 0;
/**
 * Slots 1 to 6 of the bar, since the current colour is placed in front. The order must match the
 * images: '#FB471F' at index 3 is slot 4 and is shown by the fifth image, the orange one.
 */
const PRESET_COLORS = ['#2C2F34', '#FFFFFF', '#000000', '#FB471F', '#182E5D', '#D71921'];

/** Lets the user select colour, position and style of the time. */
export function TimeDesignOptions(props: TimeDesignOptionsProps) {
  const { pid, design, model, recentColors, setRecentColors } = props;
  // The picker reports an index as well, but for a recent colour that's its slot among the recent
  // ones. Slot 2 there would mean white in the bar above, so only the colour is taken over and the
  // index for mixed colours is set instead.
  const [isColorPickerOpen, setColorPickerOpen] = useState(false);
  const { theme, language } = useDynamicsContext();
  const { textTheme, imageTheme: images } = theme.theme;
  const { colorItem, defaultSelectIndex, textPositionIndex } = design;
  return (
    <View style={styles.options}>
      <View style={styles.colors}>
        <Text style={textTheme.textTitle15}>{language.strings('color')}</Text>
        <ColorSelectBar
          imageList={[
            images.deviceDialWatchCustomPixColorIcon,
            images.deviceDialWatchCustomGrayIcon,
            images.deviceDialWatchCustomWhiteIcon,
            images.deviceDialWatchCustomBlackIcon,
            images.deviceDialWatchCustomOrangeIcon,
            images.deviceDialWatchCustomBlueIcon,
            images.deviceDialWatchCustomRedIcon,
          ]}
          colorList={[colorItem.color, ...PRESET_COLORS]}
          index={colorItem.index}
          onSuccessBlock={({ color, index }) =>
            index === MIXED_COLOR_INDEX ? setColorPickerOpen(true) : model.setColor(color, index)
          }
        />
      </View>
      <DialPositionStateBar
        pid={pid}
        styleIndex={defaultSelectIndex}
        index={textPositionIndex}
        onSuccessBlock={model.setPosition}
      />
      <DialRecommdStyleStateBar pid={pid} index={defaultSelectIndex} onSuccessBlock={model.setStyle} />
      <Sheet
        visible={isColorPickerOpen}
        label={language.strings('color')}
        onDismiss={() => setColorPickerOpen(false)}
      >
        <HsvColorPickers
          currentColor={colorItem.color}
          recentColors={recentColors}
          setRecentColors={setRecentColors}
          onSuccessBlock={({ color }) => model.setColor(color, MIXED_COLOR_INDEX)}
        />
      </Sheet>
    </View>
  );
}

const styles = StyleSheet.create({
  options: { gap: 24 },
  colors: { gap: 16, marginHorizontal: 24 },
});
