import { useEffect } from 'react';
import { useDynamicsContext } from '../context/dynamics';
import { EmptyList } from '../widgets/EmptyList';
import { Page } from '../widgets/Page';
import type { ScreenFocus } from './ScreenFocus';
import { ScreenHeader } from './ScreenHeader';
import type { ScreenNavigation } from './types';

interface ScreenErrorMessageProps {
  navigation: ScreenNavigation;
  screenFocus: ScreenFocus;
  /** For a screen that has drawn the way back itself. */
  needsHeader: boolean;
  onRetry: () => void;
}

/** In place of a screen that can't be drawn. It can be left, and a tap opens it anew. */
export function ScreenErrorMessage({
  navigation,
  screenFocus,
  needsHeader,
  onRetry,
}: ScreenErrorMessageProps) {
  const { imageTheme } = useDynamicsContext().theme.theme;
  // What the screen wanted to ask whoever leaves it can't be drawn, either.
  useEffect(() => navigation.setParams({ back: undefined }), [navigation]);
  return (
    <>
      {needsHeader && <ScreenHeader navigation={navigation} options={{}} screenFocus={screenFocus} />}
      <Page isScrollable={false}>
        <EmptyList image={imageTheme.flatListSearchEmptyIcon} title="" onRetry={onRetry} />
      </Page>
    </>
  );
}
