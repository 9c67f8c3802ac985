import { Image, StyleSheet, View } from 'react-native';

const logo = require('../../res/image/start/icon_login_logo.png');

/** Looks like the app's first screen, and shows until there is an app to draw that one. Loads nothing else. */
export function Splash({ onShown }: { onShown?: () => void }) {
  return (
    <View style={styles.page}>
      <Image source={logo} onLoadEnd={onShown} style={styles.logo} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: '#FB471F' },
  logo: { width: 225, height: 150 },
});
