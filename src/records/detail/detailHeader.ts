import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';

/** Both kinds of detail have the same header. */
export const detailHeader = ({ screenProps }: Pick<ScreenInput, 'screenProps'>): ScreenOptions => ({
  title: screenProps.language.strings('sportDetail'),
});
