import type { TextStyle } from 'react-native';
import { isRightToLeftLanguage } from '../../i18n/rightToLeft';
import { useDynamicsContext } from './dynamics';

interface ReadingDirection {
  isRightToLeft: boolean;
  /** Style for paragraphs and text fields. */
  textStyle: TextStyle;
  /** Style for the texts of a row. It also moves texts in Latin letters and numbers to the right. */
  rowTextStyle: TextStyle | undefined;
}

/** Returns how to align texts in the current language. The layout of the screens is never mirrored. */
export function useReadingDirection(): ReadingDirection {
  const { languageId } = useDynamicsContext().language;
  const isRightToLeft = isRightToLeftLanguage(languageId);
  return {
    isRightToLeft,
    textStyle: isRightToLeft
      ? { textAlign: 'right', writingDirection: 'rtl' }
      : { textAlign: 'left', writingDirection: 'ltr' },
    rowTextStyle: isRightToLeft ? { textAlign: 'right' } : undefined,
  };
}
