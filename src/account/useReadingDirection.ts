import type { TextStyle } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';

const rightToLeftLanguages = ['ar', 'he'];

/** The app never mirrors its pages; only what is typed on the account screens follows the language. */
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
