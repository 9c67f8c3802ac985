import { type ReactElement, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { WebView, type WebViewProps } from 'react-native-webview';
import { useDynamicsContext } from '../context/dynamics';
import { EmptyList } from './EmptyList';
import { openUrl } from './openUrl';
import { getHost, isAllowedUrl } from './webUrls';

export interface WebPageProps {
  url: string;
  /** Whether the page is a file that is included in the app. */
  isBundled?: boolean;
  /** On phones: hides the scroll bars, and keeps the content from bouncing at the edges. */
  hasFixedEdges?: boolean;
  /** Shown until the page has loaded. */
  loadingElement: ReactElement;
  backgroundColor: string;
}

/**
 * Shows a web page, or a page that is included in the app. Only pages of the app may read the phone's files. Links to
 * other websites open in the phone's browser.
 */
export function WebPage({
  url,
  isBundled = false,
  hasFixedEdges = false,
  loadingElement,
  backgroundColor,
}: WebPageProps) {
  const { theme, language } = useDynamicsContext();
  /** Hosts of the website. Redirects of the first page can lead to other hosts than that of `url`. */
  const websiteHosts = useRef(new Set([getHost(url)]));
  const isFirstPageLoaded = useRef(false);
  if (!isBundled && !isAllowedUrl(url)) return null;

  const shouldLoad: WebViewProps['onShouldStartLoadWithRequest'] = ({ url: requestedUrl, isTopFrame }) => {
    if (isBundled) return true;
    const host = getHost(requestedUrl);
    // Only iOS calls this function for embedded frames. It sets `isTopFrame` to false for them.
    const isEmbedded = isTopFrame === false;
    if (host && !isEmbedded && !websiteHosts.current.has(host)) {
      if (isFirstPageLoaded.current) {
        openUrl(requestedUrl);
        return false;
      }
      websiteHosts.current.add(host);
    }
    return isAllowedUrl(requestedUrl);
  };

  return (
    <WebView
      source={{ uri: url }}
      originWhitelist={isBundled ? ['file://*'] : ['https://*', 'http://*']}
      onShouldStartLoadWithRequest={shouldLoad}
      onLoad={() => {
        isFirstPageLoaded.current = true;
      }}
      // Otherwise, Android would give the location to any page if the app has the permission.
      geolocationEnabled={false}
      allowFileAccess={isBundled}
      allowingReadAccessToURL={isBundled ? url : undefined}
      mixedContentMode="never"
      mediaPlaybackRequiresUserAction
      androidLayerType="software"
      decelerationRate="normal"
      showsHorizontalScrollIndicator={!hasFixedEdges}
      showsVerticalScrollIndicator={!hasFixedEdges}
      bounces={!hasFixedEdges}
      overScrollMode={hasFixedEdges ? 'never' : 'always'}
      startInLoadingState
      renderLoading={() => loadingElement}
      renderError={() => (
        <View style={[StyleSheet.absoluteFill, { backgroundColor }]}>
          <EmptyList
            image={theme.theme.imageTheme.flatListSearchEmptyIcon}
            title={language.strings('network_error')}
          />
        </View>
      )}
      style={[styles.page, { backgroundColor }]}
    />
  );
}

const styles = StyleSheet.create({ page: { flex: 1 } });
