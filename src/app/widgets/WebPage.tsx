import type { ReactElement } from 'react';
import { StyleSheet } from 'react-native';
import { WebView } from 'react-native-webview';
import { isAllowedUrl } from './webUrls';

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

/** Shows a web page, or a page that is included in the app. Only pages of the app may read the phone's files. */
export function WebPage({
  url,
  isBundled = false,
  hasFixedEdges = false,
  loadingElement,
  backgroundColor,
}: WebPageProps) {
  if (!isBundled && !isAllowedUrl(url)) return null;
  return (
    <WebView
      source={{ uri: url }}
      originWhitelist={isBundled ? ['file://*'] : ['https://*', 'http://*']}
      onShouldStartLoadWithRequest={(request) => isBundled || isAllowedUrl(request.url)}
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
      style={[styles.page, { backgroundColor }]}
    />
  );
}

const styles = StyleSheet.create({ page: { flex: 1 } });
