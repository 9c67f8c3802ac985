import { useContext, useState } from 'react';
import { ActivityIndicator, type ColorValue, Pressable, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { height } from '../../platform/windowSize';
import { useDynamicsContext } from '../context/dynamics';
import { OwnScreenContext } from '../context/ownScreen';
import { headerHeight } from '../theme/measures';
import { Overlay } from './overlay/Overlay';
import { Text } from './Text';

export interface CommonLoadingViewProps {
  show: boolean;
  /** Taken at the moment `show` turns true; a later change shows the next time. */
  loadindText?: string;
  indicatorColor?: ColorValue;
  textColor?: ColorValue;
  textFamily?: string;
  /** For a transfer, or whatever else would be spoilt: the user can't leave the screen meanwhile. */
  mustFinish?: boolean;
}

/**
 * A card with a spinner that keeps the screen shut until the caller clears `show`. The back key, and a touch where the
 * header's back button is, leave the screen.
 */
export function CommonLoadingView(props: CommonLoadingViewProps) {
  const { show, loadindText, indicatorColor, textColor, textFamily, mustFinish = false } = props;
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { isInFront, leave } = useContext(OwnScreenContext);
  const { top } = useSafeAreaInsets();
  const [shown, setShown] = useState({ show, text: loadindText });
  if (shown.show !== show) setShown({ show, text: show ? loadindText : shown.text });
  if (!show || !isInFront) return null;
  return (
    <Overlay onBack={mustFinish ? () => {} : leave}>
      <View style={[styles.backdrop, { backgroundColor: colorTheme.dialogBackgroundColor }]}>
        <View style={[styles.card, { backgroundColor: colorTheme.viewBackgroundColor }]}>
          <ActivityIndicator
            accessibilityLabel={shown.text || language.strings('data_loading')}
            size={50}
            color={indicatorColor ?? colorTheme.accentColor}
          />
          {shown.text ? (
            <Text
              style={[
                textTheme.loadingTitle,
                styles.text,
                textColor !== undefined && { color: textColor },
                textFamily !== undefined && { fontFamily: textFamily },
              ]}
            >{`${shown.text}... `}</Text>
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
  backdrop: { height: height + 80, alignItems: 'center', justifyContent: 'center' },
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
