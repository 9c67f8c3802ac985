import { Image, StatusBar, StyleSheet, View } from 'react-native';
import { useScreenModel } from '../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../app/navigation/types';
import { StartScreen } from './StartScreen';

export function StartScreenView({ navigation, screenProps }: ScreenComponentProps) {
  useScreenModel(() => new StartScreen(navigation));
  const { colorTheme, imageTheme } = screenProps.theme.theme;
  return (
    <View style={[styles.screen, { backgroundColor: colorTheme.accentColor }]}>
      <StatusBar translucent backgroundColor="transparent" barStyle="light-content" />
      <Image source={imageTheme.loginAPPIcon} style={styles.logo} />
    </View>
  );
}

StartScreenView.navigationOptions = (): ScreenOptions => ({ header: false, gestureEnabled: false });

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  logo: { width: 225, height: 150 },
});
