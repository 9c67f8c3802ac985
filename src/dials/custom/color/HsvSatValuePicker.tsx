/*
 * Maps saturation to the horizontal and brightness to the vertical axis of a slider. Two gradients
 * form the background: one runs from left to right towards the pure hue, and the other lies over
 * it from top to bottom.
 */
import { useDynamicsContext } from '../../../app/context/dynamics';
import { Gradient } from './Gradient';
import { type Hsv, hsvToHex, hueToHex } from './hsv';
import { Slider } from './Slider';

interface HsvSatValuePickerProps extends Hsv {
  viewWidth: number;
  size: number;
  pickerWidth: number;
  /**
   * The hue is left out because sliding here can't change it.
   */
  event: (result: Omit<Hsv, 'hue'>) => void;
}

/** Shows a field in which saturation and brightness can be selected. */
export function HsvSatValuePicker(props: HsvSatValuePickerProps) {
  // Vertical positions count from the top, where the brightness is highest. A value of 0.75 thus
  // gives a `y` of 0.25, and `onSlide` reverses this.
  const { hue, saturation, value, viewWidth, size, pickerWidth, event } = props;
  const { customHsvBorderColor, viewBackgroundColor8, viewBackgroundColor9 } =
    useDynamicsContext().theme.theme.colorTheme;
  return (
    <Slider
      x={saturation}
      y={1 - value}
      width={viewWidth}
      height={size}
      thumbSize={pickerWidth}
      thumbColor={hsvToHex({ hue, saturation, value })}
      onSlide={({ x, y }) => event({ saturation: x, value: 1 - y })}
    >
      <Gradient id="saturation" colors={[customHsvBorderColor, hueToHex(hue)]} radius={7} />
      <Gradient id="value" isVertical colors={[viewBackgroundColor9, viewBackgroundColor8]} radius={7} />
    </Slider>
  );
}
