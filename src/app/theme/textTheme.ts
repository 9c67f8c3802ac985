import type { TextStyle } from 'react-native';
import { ColorType, FontFamily, FontSize } from './enumerations';

export class LightTextTheme {
  navHeaderTitle: TextStyle = {
    fontSize: FontSize.size_18,
    color: ColorType['#2C2F34'],
    fontFamily: FontFamily.Roboto_Medium,
  };
}

export class DarkTextTheme extends LightTextTheme {
  override navHeaderTitle: TextStyle = {
    ...new LightTextTheme().navHeaderTitle,
    color: ColorType['#F2F0F4'],
  };
}
