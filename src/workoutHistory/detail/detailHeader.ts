import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';

/** Both detail screens have the same header. */
export const getDetailHeader = ({
  screenProps,
}: Pick<ScreenComponentProps, 'screenProps'>): ScreenOptions => ({
  title: screenProps.language.strings('sportDetail'),
});
