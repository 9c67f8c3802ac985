import {
  DarkColorTheme,
  DarkMapStyle,
  LightColorTheme,
  LightMapStyle,
  type MapStyleTheme,
} from './colorTheme';
import { StatusBarTheme } from './enumerations';
import { DarkImageTheme, LightImageTheme } from './imageTheme';
import { DarkTextTheme, LightTextTheme } from './textTheme';

/** Everything that a screen takes its look from. */
export interface Theme {
  readonly statusBarTheme: StatusBarTheme;
  readonly textTheme: LightTextTheme;
  readonly imageTheme: LightImageTheme;
  readonly colorTheme: LightColorTheme;
  readonly mapStyleTheme: MapStyleTheme;
}

export class LightTheme implements Theme {
  readonly statusBarTheme = StatusBarTheme.dark;
  readonly textTheme = new LightTextTheme();
  readonly imageTheme = new LightImageTheme();
  readonly colorTheme = new LightColorTheme();
  readonly mapStyleTheme = LightMapStyle;
}

export class DarkTheme implements Theme {
  readonly statusBarTheme = StatusBarTheme.light;
  readonly textTheme = new DarkTextTheme();
  readonly imageTheme = new DarkImageTheme();
  readonly colorTheme = new DarkColorTheme();
  readonly mapStyleTheme = DarkMapStyle;
}
