import { useEffect } from 'react';
import { Image, StyleSheet, Text, View } from 'react-native';
import { isBrowser } from '../app/widgets/isBrowser';

const logo = require('../../res/image/start/icon_login_logo.png');

interface SplashProps {
  /** Called when the logo is visible. Browsers call it at once, so that they download the app and the logo together. */
  onShown?: () => void;
  /** Whether the app couldn't be loaded. The message is in English, because the translations are missing, too. */
  hasLoadingFailed?: boolean;
}

/**
 * Looks like the app's start screen, and is shown until the app has loaded. Imports as little as possible, so that it
 * appears quickly.
 */
export function Splash({ onShown, hasLoadingFailed }: SplashProps) {
  useEffect(() => {
    if (isBrowser) onShown?.();
  }, [onShown]);
  return (
    <View style={styles.page}>
      <Image source={logo} onLoadEnd={isBrowser ? undefined : onShown} style={styles.logo} />
      {hasLoadingFailed && (
        <Text accessibilityRole="alert" style={styles.message}>
          QIV Watch could not be loaded. Please check your network and open it again.
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: '#FB471F' },
  logo: { width: 225, height: 150 },
  message: { position: 'absolute', bottom: 80, marginHorizontal: 40, textAlign: 'center', color: '#ffffff' },
});
