/*
 * Shows the app's logo and version on a page that doesn't scroll. The page renders at once with a
 * fixed version text, and renders again when the native module has returned the installed version.
 */
import { useEffect, useState } from 'react';
import { Image, StyleSheet } from 'react-native';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import { Iot } from '../../platform/native/Iot';
import { WINDOW_WIDTH } from '../../platform/windowSize';

declare module '../../app/navigation/types' {
  interface Routes {
    about: object;
  }
}

export function AboutScreenView({ screenProps }: ScreenComponentProps) {
  const { imageTheme, textTheme } = screenProps.theme.theme;
  const [version, setVersion] = useState('V1.0.0.0');
  useEffect(() => {
    Iot.appManager.getVersion().then(setVersion, () => {});
  }, []);
  return (
    <Page isScrollable={false} style={styles.page}>
      <Image source={imageTheme.aboutLogo} resizeMode="contain" style={styles.logo} />
      <Text style={textTheme.aboutVersionTitle}>
        {`${screenProps.language.strings('version')} ${version}`}
      </Text>
    </Page>
  );
}

AboutScreenView.navigationOptions = ({ screenProps }: ScreenComponentProps): ScreenOptions => ({
  title: screenProps.language.strings('about'),
});

/**
 * The logo's box scales with the window: a width of 400 gives 132 by 40.4. `contain` fits the
 * image into it without distortion.
 */
const styles = StyleSheet.create({
  page: { alignItems: 'center', justifyContent: 'center', gap: 16 },
  logo: { width: WINDOW_WIDTH * 0.33, height: WINDOW_WIDTH * 0.101 },
});
