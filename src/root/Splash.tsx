import { Image, StyleSheet, Text, View } from 'react-native';

const logo = require('../../res/image/start/icon_login_logo.png');

interface SplashProps {
  onShown?: () => void;
  /** The texts in the user's language are missing as well then. */
  hasLoadingFailed?: boolean;
}

/** Looks like the app's first screen, and shows until there is an app to draw that one. Loads nothing else. */
export function Splash({ onShown, hasLoadingFailed }: SplashProps) {
  return (
    <View style={styles.page}>
      <Image source={logo} onLoadEnd={onShown} style={styles.logo} />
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
