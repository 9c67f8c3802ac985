import type { ReactElement } from 'react';
import { StyleSheet } from 'react-native';
import { WebView } from 'react-native-webview';
import { isAllowedUrl } from './webUrls';

export interface WebPageProps {
  url: string;
  /** The page came with the app: it is a file of the phone. */
  isBundled?: boolean;
  /** On phones: without scroll bars, and still at its edges. */
  hasFixedEdges?: boolean;
  /** Shown until the page is there. */
  loadingElement: ReactElement;
  backgroundColor: string;
}

/** A page of the web, or one of the app's own. Only the app's own may read files of the phone. */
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
