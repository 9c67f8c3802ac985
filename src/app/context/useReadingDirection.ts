import type { TextStyle } from 'react-native';
import { isRightToLeftLanguage as isReadFromRight } from '../../i18n/rightToLeft';
import { useDynamicsContext } from './dynamics';

interface ReadingDirection {
  isRightToLeft: boolean;
  /** For what is typed. */
  textStyle: TextStyle;
  /** For the lines of a row: one of Latin letters or figures would stand at the other end. */
  rowTextStyle: TextStyle | undefined;
}

/** The app never mirrors its pages; only what is read and typed follows the language. */
export function useReadingDirection(): ReadingDirection {
  const { languageId } = useDynamicsContext().language;
  const isRightToLeft = isReadFromRight(languageId);
  return {
    isRightToLeft,
    textStyle: isRightToLeft
      ? { textAlign: 'right', writingDirection: 'rtl' }
      : { textAlign: 'left', writingDirection: 'ltr' },
    rowTextStyle: isRightToLeft ? { textAlign: 'right' } : undefined,
  };
}
