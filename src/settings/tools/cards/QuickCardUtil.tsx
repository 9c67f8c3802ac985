import { Image, type ImageSourcePropType as Picture, StyleSheet, View } from 'react-native';
import type { Dynamics } from '../../../app/context/dynamics';
import { getWordFontSize } from '../../../app/widgets/getTextFontSize';
import { Text } from '../../../app/widgets/Text';
import { WatchSportTypeUtil } from '../../../device/WatchSportTypeUtil';
import { sportImages } from './sportImages';

/** Shape of a card. A rectangle takes up a complete row of its page, the other shapes half a row. */
export enum QuickCardType {
  square = 0,
  circular = 1,
  rectangle = 2,
}

/** Maximum number of pages that the watch shows. */
export const maxQuickCardLength = 4;

const OUTDOOR_WALKING = 1;

/** Sports that have the same icon as another sport. Keys and values are codes on the watch. */
const SIMILAR_SPORTS: Readonly<Record<number, number>> = { 96: 88, 114: 13, 115: 14, 116: 43, 118: 54 };

interface SportContentOptions {
  theme: Dynamics['theme'];
  language: Dynamics['language'];
  /** Height of the card. Square and circular cards are as wide as high, rectangular cards twice as wide. */
  height: number;
  imageSize: number;
  fontSize: number;
}

export class QuickCardUtil {
  /** Returns the icon of a sport. */
  static _onChangeSportTypeImage(sportKey: string): Picture {
    const sportId = Number(new WatchSportTypeUtil()._getSportBleType(sportKey));
    const image = sportImages[SIMILAR_SPORTS[sportId] ?? sportId] ?? sportImages[OUTDOOR_WALKING];
    return image as Picture;
  }

  /** Renders the text and icon of a sport card, to be placed on top of its background image. */
  static _sportImageContent(
    type: QuickCardType,
    image: Picture,
    title: string,
    options: SportContentOptions,
  ) {
    const { theme, language, height, imageSize, fontSize } = options;
    const getTextStyle = (text: string, maxFontSize: number, maxWidth: number) => {
      const style = { ...theme.theme.textTheme.buttonTitle, fontSize: maxFontSize };
      return { ...style, fontSize: getWordFontSize(text, style, maxWidth) };
    };
    const renderImage = (size: number) => <Image source={image} style={{ width: size, height: size }} />;
    switch (type) {
      case QuickCardType.square:
        return (
          <View style={styles.square}>
            <Text style={getTextStyle(title, fontSize, height * (1 - 2 * SQUARE_PADDING))}>{title}</Text>
            {renderImage(imageSize)}
          </View>
        );
      case QuickCardType.circular:
        return (
          <View style={styles.circle}>
            <Text
              style={[
                getTextStyle(title, fontSize + 2, height * (1 - 2 * CIRCLE_PADDING)),
                styles.centeredText,
              ]}
            >
              {title}
            </Text>
          </View>
        );
      case QuickCardType.rectangle: {
        const target = language.strings('noTarget');
        const textStyle = getTextStyle(
          `${title} ${target}`,
          fontSize + 2,
          2 * (height * (1 - 2 * RECTANGLE_PADDING) - imageSize) - ICON_GAP,
        );
        return (
          <View style={styles.rectangle}>
            {renderImage(2 * imageSize)}
            <View style={styles.texts}>
              <Text style={textStyle}>{title}</Text>
              <Text style={textStyle}>{target}</Text>
            </View>
          </View>
        );
      }
      default:
        return null;
    }
  }
}

/** Fractions of the card's width. */
const SQUARE_PADDING = 0.14;
const CIRCLE_PADDING = 0.08;
const RECTANGLE_PADDING = 0.06;
const ICON_GAP = 6;

const styles = StyleSheet.create({
  square: {
    flex: 1,
    padding: `${100 * SQUARE_PADDING}%`,
    alignItems: 'flex-start',
    justifyContent: 'space-between',
  },
  circle: { flex: 1, padding: `${100 * CIRCLE_PADDING}%`, alignItems: 'center', justifyContent: 'center' },
  centeredText: { textAlign: 'center' },
  rectangle: {
    flex: 1,
    paddingHorizontal: `${100 * RECTANGLE_PADDING}%`,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: ICON_GAP,
  },
  texts: { flexShrink: 1 },
});
