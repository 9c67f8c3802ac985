import type { ImageSourcePropType } from 'react-native';

const blank = { uri: 'data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA=' };

export class LightImageTheme {
  navBackIcon: ImageSourcePropType = blank;
  bottomNavHomeSelectIcon: ImageSourcePropType = blank;
  bottomNavHomeDefaultIcon: ImageSourcePropType = blank;
  bottomNavSportSelectIcon: ImageSourcePropType = blank;
  bottomNavSportDefaultIcon: ImageSourcePropType = blank;
  bottomNavDeviceSelectIcon: ImageSourcePropType = blank;
  bottomNavDeviceDefaultIcon: ImageSourcePropType = blank;
  bottomNavMineSelectIcon: ImageSourcePropType = blank;
  bottomNavMineDefaultIcon: ImageSourcePropType = blank;
}

export class DarkImageTheme extends LightImageTheme {}
