/*
 * Gathers the controls for the time's colour, position and style, and passes each choice to
 * `model`. The current values come from `look`, so the controls change only once a new `look`
 * arrives. The one piece of local state is whether the sheet for mixing a colour is open. Tapping
 * the first swatch opens that sheet instead of changing the colour.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Sheet } from '../../app/widgets/Sheet';
import { Text } from '../../app/widgets/Text';
import type { CustomDialItem } from '../../platform/DataCache';
import type { CustomDialScreen } from './CustomDialScreen';
import { ColorSelectBar } from './colour/ColorSelectBar';
import { HsvColorPickers } from './colour/HsvColorPickers';
import { DialPositionStateBar } from './DialPositionStateBar';
import { DialRecommdStyleStateBar } from './DialRecommdStyleStateBar';

interface TimeChoicesProps {
  pid: string;
  look: CustomDialItem;
  model: CustomDialScreen;
}

/** The first swatch stands for any colour that the user has mixed. */
const MIXED = 0;
/**
 * The colour list puts the current colour in front of these, so each has a slot one higher than
 * its index here: '#FFFFFF' at 1 is slot 2. The seven images must follow the same order, one for
 * the mixed colour and six for these.
 */
const SWATCHES = ['#2C2F34', '#FFFFFF', '#000000', '#FB471F', '#182E5D', '#D71921'];

/** Colour, place and look of the time. */
export function TimeChoices({ pid, look, model }: TimeChoicesProps) {
  // Mixing a colour doesn't reset this, so the sheet stays open until it's dismissed and several
  // colours can be tried in a row.
  const [isMixing, setMixing] = useState(false);
  const { theme, language } = useDynamicsContext();
  const { textTheme, imageTheme: images } = theme.theme;
  // `colorItem.index` marks the selected swatch, not the colour itself, so a mixed colour that
  // equals a swatch still marks the first slot.
  const { colorItem, defaultSelectIndex, textPositionIndex } = look;
  return (
    <View style={styles.choices}>
      <View style={styles.colours}>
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
          colorList={[colorItem.color, ...SWATCHES]}
          index={colorItem.index}
          onSuccessBlock={({ color, index }) =>
            index === MIXED ? setMixing(true) : model.changeColour(color, index)
          }
        />
      </View>
      <DialPositionStateBar
        pid={pid}
        styleIndex={defaultSelectIndex}
        index={textPositionIndex}
        onSuccessBlock={model.changePosition}
      />
      <DialRecommdStyleStateBar pid={pid} index={defaultSelectIndex} onSuccessBlock={model.changeStyle} />
      <Sheet visible={isMixing} label={language.strings('color')} onDismiss={() => setMixing(false)}>
        <HsvColorPickers onSuccessBlock={({ color }) => model.changeColour(color, MIXED)} />
      </Sheet>
    </View>
  );
}

const styles = StyleSheet.create({
  choices: { gap: 24 },
  colours: { gap: 16, marginHorizontal: 24 },
});
