/*
 * Bundles the parts of a screen's appearance into one object for light and one for dark, filled
 * when an instance is created.
 */
import { type ColorTheme, DarkColorTheme, LightColorTheme } from './colorTheme';
import { StatusBarTheme } from './enumerations';
import { DarkImageTheme, type ImageTheme, LightImageTheme } from './imageTheme';
import { DarkMapStyle, LightMapStyle, type MapStyleTheme } from './mapStyle';
import { DarkTextTheme, LightTextTheme, type TextTheme } from './textTheme';

/** Everything that determines the appearance of a screen. */
export interface Theme {
  readonly statusBarTheme: StatusBarTheme;
  readonly textTheme: TextTheme;
  readonly imageTheme: ImageTheme;
  readonly colorTheme: ColorTheme;
  readonly mapStyleTheme: MapStyleTheme;
}

export class LightTheme implements Theme {
  /**
   * The opposite of the theme's own name, unlike the other parts.
   */
  readonly statusBarTheme = StatusBarTheme.dark;
  readonly textTheme = LightTextTheme();
  readonly imageTheme = LightImageTheme();
  readonly colorTheme = LightColorTheme();
  /**
   * Instances share this one object, whereas the text, image and colour parts come from a call
   * made for each instance.
   */
  readonly mapStyleTheme = LightMapStyle;
}

export class DarkTheme implements Theme {
  readonly statusBarTheme = StatusBarTheme.light;
  readonly textTheme = DarkTextTheme();
  readonly imageTheme = DarkImageTheme();
  readonly colorTheme = DarkColorTheme();
  readonly mapStyleTheme = DarkMapStyle;
}
