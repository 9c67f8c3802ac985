/*
 * Maps saturation and value to the two directions of a slider and back, for a hue that it only
 * displays. Saturation grows to the right. Value grows upwards while the slider counts from the
 * top, so it's flipped both ways: 0.75 is drawn at 0.25, and a slide to 0.25 reports 0.75.
 */
import { useDynamicsContext } from '../../../app/context/dynamics';
import { Gradient } from './Gradient';
import { colourText, type Hsv, pureColour } from './hsv';
import { Slider } from './Slider';

interface HsvSatValuePickerProps extends Hsv {
  viewWidth: number;
  size: number;
  pickerWidth: number;
  event: (result: Omit<Hsv, 'hue'>) => void;
}

/** The field of everything between a hue, white and black. */
export function HsvSatValuePicker(props: HsvSatValuePickerProps) {
  const { hue, saturation, value, viewWidth, size, pickerWidth, event } = props;
  const { customHsvBorderColor, viewBackgroundColor8, viewBackgroundColor9 } =
    useDynamicsContext().theme.theme.colorTheme;
  // The order of the gradients matters: the later one is painted over the hue.
  return (
    <Slider
      x={saturation}
      y={1 - value}
      width={viewWidth}
      height={size}
      thumb={pickerWidth}
      thumbColour={colourText({ hue, saturation, value })}
      onSlide={({ x, y }) => event({ saturation: x, value: 1 - y })}
    >
      <Gradient id="saturation" colours={[customHsvBorderColor, pureColour(hue)]} radius={7} />
      <Gradient id="value" isUpright colours={[viewBackgroundColor9, viewBackgroundColor8]} radius={7} />
    </Slider>
  );
}
