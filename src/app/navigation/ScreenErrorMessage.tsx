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
  /** Whether to show a header. Needed if the failed screen would have rendered its own back button. */
  needsHeader: boolean;
  onRetry: () => void;
}

/** Replaces a screen that can't be rendered. The user can leave it, or tap it to try again. */
export function ScreenErrorMessage({
  navigation,
  screenFocus,
  needsHeader,
  onRetry,
}: ScreenErrorMessageProps) {
  const { imageTheme } = useDynamicsContext().theme.theme;
  // Remove the confirmation on leaving the screen, because it can't be rendered, either.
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
