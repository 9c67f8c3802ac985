import type { TextStyle } from 'react-native';
import { useDynamicsContext } from './dynamics';

const rightToLeftLanguages = ['ar', 'he'];

/** The app never mirrors its pages; only what is typed follows the language. */
export function useReadingDirection(): { isRightToLeft: boolean; textStyle: TextStyle } {
  const { languageId } = useDynamicsContext().language;
  const isRightToLeft = rightToLeftLanguages.includes(languageId);
  return {
    isRightToLeft,
    textStyle: isRightToLeft
      ? { textAlign: 'right', writingDirection: 'rtl' }
      : { textAlign: 'left', writingDirection: 'ltr' },
  };
}
