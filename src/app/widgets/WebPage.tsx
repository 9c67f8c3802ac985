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
  /** Host of the first page that has loaded. Redirects can lead to another host than that of `url`. */
  const loadedHost = useRef<string>(undefined);
  if (!isBundled && !isAllowedUrl(url)) return null;

  const shouldLoad: WebViewProps['onShouldStartLoadWithRequest'] = ({ url: requestedUrl, isTopFrame }) => {
    if (isBundled) return true;
    const host = getHost(requestedUrl);
    // Only iOS reports embedded frames, and sets `isTopFrame`.
    const isLink = loadedHost.current && host && isTopFrame !== false;
    if (!isLink || [getHost(url), loadedHost.current].includes(host)) return isAllowedUrl(requestedUrl);
    openUrl(requestedUrl);
    return false;
  };

  return (
    <WebView
      source={{ uri: url }}
      originWhitelist={isBundled ? ['file://*'] : ['https://*', 'http://*']}
      onShouldStartLoadWithRequest={shouldLoad}
      onLoad={({ nativeEvent }) => {
        loadedHost.current ||= getHost(nativeEvent.url);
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
