import { useState } from 'react';
import { View } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';
import { ThemeType } from '../theme/enumerations';
import type { WebPageProps } from './WebPage';
import { isAllowedUrl } from './webUrls';

/** Shows a page in a frame. The frame has its own origin, so the page can't access the app's stored data. */
export function WebPage({ url, isBundled = false, loadingElement, backgroundColor }: WebPageProps) {
  const [isLoading, setLoading] = useState(true);
  const { themeId } = useDynamicsContext().theme;
  if (!isBundled && !isAllowedUrl(url)) return null;
  return (
    <View style={{ flex: 1, backgroundColor }}>
      <iframe
        title={url}
        src={url}
        sandbox="allow-scripts allow-forms allow-popups"
        onLoad={() => setLoading(false)}
        // Pages in a frame use its colour scheme, so give it that of the app's theme.
        style={{ flex: 1, border: 0, colorScheme: themeId === ThemeType.dark ? 'dark' : 'light' }}
      />
      {isLoading && loadingElement}
    </View>
  );
}
