import type { ReactElement } from 'react';
import { StyleSheet } from 'react-native';
import { WebView } from 'react-native-webview';
import { mayOpen } from './webAddresses';

export interface WebPageProps {
  url: string;
  /** The page came with the app: it is a file of the phone. */
  isPackaged?: boolean;
  /** On phones: without scroll bars, and still at its edges. */
  isPlain?: boolean;
  /** Shown until the page is there. */
  loading: ReactElement;
  backgroundColor: string;
}

/** A page of the web, or one of the app's own. Only the app's own may read files of the phone. */
export function WebPage({
  url,
  isPackaged = false,
  isPlain = false,
  loading,
  backgroundColor,
}: WebPageProps) {
  if (!isPackaged && !mayOpen(url)) return null;
  return (
    <WebView
      source={{ uri: url }}
      originWhitelist={isPackaged ? ['file://*'] : ['https://*', 'http://*']}
      onShouldStartLoadWithRequest={(request) => isPackaged || mayOpen(request.url)}
      allowFileAccess={isPackaged}
      allowingReadAccessToURL={isPackaged ? url : undefined}
      mixedContentMode="never"
      mediaPlaybackRequiresUserAction
      androidLayerType="software"
      decelerationRate="normal"
      showsHorizontalScrollIndicator={!isPlain}
      showsVerticalScrollIndicator={!isPlain}
      bounces={!isPlain}
      overScrollMode={isPlain ? 'never' : 'always'}
      startInLoadingState
      renderLoading={() => loading}
      style={[styles.page, { backgroundColor }]}
    />
  );
}

const styles = StyleSheet.create({ page: { flex: 1 } });
