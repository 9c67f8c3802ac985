import { useContext, useState } from 'react';
import { ActivityIndicator, type ColorValue, Pressable, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { WINDOW_HEIGHT } from '../../platform/windowSize';
import { CurrentScreenContext } from '../context/currentScreen';
import { useDynamicsContext } from '../context/dynamics';
import { headerHeight } from '../theme/layoutSizes';
import { Overlay } from './overlay/Overlay';
import { Text } from './Text';

export interface CommonLoadingViewProps {
  show: boolean;
  /** Text below the spinner. It's read when `show` becomes true, and later changes apply the next time. */
  loadindText?: string;
  textColor?: ColorValue;
  textFamily?: string;
  /**
   * Whether to keep the user from leaving the screen, because the operation must not be interrupted, e.g. a transfer.
   */
  mustFinish?: boolean;
}

/**
 * Shows a loading overlay that blocks the screen until the caller sets `show` to false. The user can still leave the
 * screen with the back key, or by tapping where the header's back button is.
 */
export function CommonLoadingView(props: CommonLoadingViewProps) {
  const { show, loadindText, textColor, textFamily, mustFinish = false } = props;
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { isFocused, leave } = useContext(CurrentScreenContext);
  const { top } = useSafeAreaInsets();
  const [displayed, setDisplayed] = useState({ show, text: loadindText });
  if (displayed.show !== show) setDisplayed({ show, text: loadindText });
  if (!show || !isFocused) return null;
  return (
    <Overlay onBack={mustFinish ? () => {} : leave}>
      <View style={[styles.backdrop, { backgroundColor: colorTheme.dialogBackgroundColor }]}>
        <View style={[styles.card, { backgroundColor: colorTheme.viewBackgroundColor }]}>
          <ActivityIndicator
            accessibilityLabel={displayed.text || language.strings('data_loading')}
            size={50}
            color={colorTheme.accentColor}
          />
          {displayed.text ? (
            <Text
              style={[
                textTheme.loadingTitle,
                styles.text,
                textColor !== undefined && { color: textColor },
                textFamily !== undefined && { fontFamily: textFamily },
              ]}
            >{`${displayed.text}... `}</Text>
          ) : null}
        </View>
      </View>
      {!mustFinish && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={language.strings('last')}
          onPress={leave}
          style={[styles.back, { top }]}
        />
      )}
    </Overlay>
  );
}

const styles = StyleSheet.create({
  back: { position: 'absolute', left: 0, width: headerHeight, height: headerHeight },
  backdrop: { height: WINDOW_HEIGHT + 80, alignItems: 'center', justifyContent: 'center' },
  card: {
    height: 134,
    minWidth: 120,
    maxWidth: 188,
    padding: 20,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
  },
  text: { marginTop: 20, maxWidth: 148 },
});
