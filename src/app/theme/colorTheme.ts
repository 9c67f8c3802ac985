import { ColorType } from './enumerations';

export class LightColorTheme {
  accentColor: string = ColorType['#FB471F'];
  backGroundColor: string = ColorType['#F2F0F4'];
}

export class DarkColorTheme extends LightColorTheme {
  override accentColor: string = ColorType['#DE421F'];
  override backGroundColor: string = ColorType['#000000'];
}

export interface MapStyleTheme {
  googleMapStyle: readonly object[];
}

export const LightMapStyle: MapStyleTheme = { googleMapStyle: [] };
export const DarkMapStyle: MapStyleTheme = { googleMapStyle: [] };
