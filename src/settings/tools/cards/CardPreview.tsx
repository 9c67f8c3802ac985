/*
 * Draws a card as its background image and, for a sport card, lays the icon and name of the sport
 * over it. The caller chooses the size, so the same component serves both the tiny page preview
 * and larger cards.
 */
import { Image, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { WatchSportTypeUtil } from '../../../device/WatchSportTypeUtil';
import { translateIfKey } from '../../../i18n/lookup';
import type { QuickCardCatalogueEntry } from './catalogue';
import type { QuickCardSlot } from './pages';
import { QuickCardType, QuickCardUtil } from './QuickCardUtil';

/** Size of a card, and of the icon and text on it. */
export interface CardSize {
  height: number;
  imageSize: number;
  fontSize: number;
}

/**
 * A rectangle is twice as wide as it is high, so a height of 80 gives 160 by 80. It takes the
 * place of two square cards in a row.
 */
export const getCardWidth = (type: QuickCardType, { height }: CardSize): number =>
  type === QuickCardType.rectangle ? 2 * height : height;

const sportTypeUtil = new WatchSportTypeUtil();

interface CardPreviewProps {
  card: QuickCardSlot | QuickCardCatalogueEntry;
  size: CardSize;
}

/** Shows a card as it looks on the watch. A sport card shows the name of its sport. */
export function CardPreview({ card, size }: CardPreviewProps) {
  const { theme, language } = useDynamicsContext();
  const { image, type, sportId } = card;
  const sizeStyle = { width: getCardWidth(type, size), height: size.height };
  // The key selects both the icon and the translated name. Neither is drawn if the sport ID is 0.
  const sportKey = sportTypeUtil._getMotionTypeTag(sportId);
  return (
    <View style={sizeStyle}>
      <Image source={image} resizeMode="contain" style={sizeStyle} />
      {sportId !== 0 && (
        <View style={StyleSheet.absoluteFill}>
          {QuickCardUtil._sportImageContent(
            type,
            QuickCardUtil._onChangeSportTypeImage(sportKey),
            translateIfKey(sportKey),
            { theme, language, ...size },
          )}
        </View>
      )}
    </View>
  );
}
