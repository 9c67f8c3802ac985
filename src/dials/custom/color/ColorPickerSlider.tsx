/*
 * Adapts the general slider to a hue in degrees. The hue is divided by 360 for the thumb and
 * multiplied again on sliding, so 90 sits at a quarter of the bar.
 */
import { View } from 'react-native';
import { Gradient } from './Gradient';
import { hueToHex } from './hsv';
import { Slider } from './Slider';

interface ColorPickerSliderProps {
  hue: number;
  /**
   * The length of the horizontal bar, while `barWidth` is its thickness.
   */
  barHeight: number;
  barWidth: number;
  sliderSize: number;
  event: (result: { hue: number }) => void;
}

/**
 * Neighbouring colours are 60 degrees apart. Red stands at both ends because 0 and 360 are the
 * same hue.
 */
const HUE_COLORS = ['#ff0000', '#ffff00', '#00ff00', '#00ffff', '#0000ff', '#ff00ff', '#ff0000'];

/** Shows a slider for the hue. */
export function ColorPickerSlider({ hue, barHeight, barWidth, sliderSize, event }: ColorPickerSliderProps) {
  return (
    <Slider
      x={hue / 360}
      y={0}
      width={barHeight}
      height={sliderSize}
      thumbSize={sliderSize}
      thumbColor={hueToHex(hue)}
      onSlide={({ x }) => event({ hue: x * 360 })}
    >
      <View style={{ height: barWidth, marginTop: (sliderSize - barWidth) / 2 }}>
        <Gradient id="hues" colors={HUE_COLORS} radius={barWidth / 2} />
      </View>
    </Slider>
  );
}
