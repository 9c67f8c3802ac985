import { useEffect } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Strings } from '../../i18n/lookup';
import { DEFAULT_TIMEOUT_MS } from '../../platform/withTimeout';
import { useDynamicsContext } from '../context/dynamics';
import { toastShort } from './toast';

/**
 * Covers a web page until it has loaded. After a timeout, the user sees an error message, but the page may still
 * appear.
 */
export function PageLoading() {
  const { theme, language } = useDynamicsContext();
  const { backGroundColor, accentColor } = theme.theme.colorTheme;
  useEffect(() => {
    const timer = setTimeout(() => toastShort(Strings('network_error')), DEFAULT_TIMEOUT_MS);
    return () => clearTimeout(timer);
  }, []);
  return (
    <View style={[StyleSheet.absoluteFill, styles.loading, { backgroundColor: backGroundColor }]}>
      <ActivityIndicator
        accessibilityLabel={language.strings('data_loading')}
        size={50}
        color={accentColor}
      />
    </View>
  );
}

const styles = StyleSheet.create({ loading: { alignItems: 'center', justifyContent: 'center' } });
