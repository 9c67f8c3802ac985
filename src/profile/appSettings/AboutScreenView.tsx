import { useEffect, useState } from 'react';
import { Image, StyleSheet } from 'react-native';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import { Iot } from '../../platform/native/Iot';
import { width } from '../../platform/windowSize';

declare module '../../app/navigation/types' {
  interface Routes {
    about: object;
  }
}

export function AboutScreenView({ screenProps }: ScreenInput) {
  const { imageTheme, textTheme } = screenProps.theme.theme;
  const [version, setVersion] = useState('V1.0.0.0');
  useEffect(() => {
    Iot.appManager.getVersion().then(setVersion, () => {});
  }, []);
  return (
    <Page isScrolled={false} style={styles.page}>
      <Image source={imageTheme.aboutLogo} resizeMode="contain" style={styles.logo} />
      <Text style={textTheme.aboutVersionTitle}>
        {`${screenProps.language.strings('version')} ${version}`}
      </Text>
    </Page>
  );
}

AboutScreenView.navigationOptions = ({ screenProps }: ScreenInput): ScreenOptions => ({
  title: screenProps.language.strings('about'),
});

const styles = StyleSheet.create({
  page: { alignItems: 'center', justifyContent: 'center', gap: 16 },
  logo: { width: width * 0.33, height: width * 0.101 },
});
