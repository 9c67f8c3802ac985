import { useState } from 'react';
import { ActivityIndicator, type ColorValue, StyleSheet, View } from 'react-native';
import { height } from '../../platform/windowSize';
import { useDynamicsContext } from '../context/dynamics';
import { FontWeight } from '../theme/enumerations';
import { Overlay } from './overlay/Overlay';
import { Text } from './Text';

export interface CommonLoadingViewProps {
  show: boolean;
  /** Taken at the moment `show` turns true; a later change shows the next time. */
  loadindText?: string;
  indicatorColor?: ColorValue;
  textColor?: ColorValue;
  textFamily?: string;
}

/** A card with a spinner that keeps the user waiting until the caller clears `show`. */
export function CommonLoadingView(props: CommonLoadingViewProps) {
  const { show, loadindText, indicatorColor, textColor, textFamily } = props;
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  const [shown, setShown] = useState({ show, text: loadindText });
  if (shown.show !== show) setShown({ show, text: show ? loadindText : shown.text });
  if (!show) return null;
  return (
    <Overlay onBack={() => {}}>
      <View style={[styles.backdrop, { backgroundColor: colorTheme.dialogBackgroundColor }]}>
        <View style={[styles.card, { backgroundColor: colorTheme.viewBackgroundColor }]}>
          <ActivityIndicator size={50} color={indicatorColor ?? colorTheme.accentColor} />
          {shown.text ? (
            <Text
              style={[
                styles.text,
                { color: textColor ?? textTheme.loadingTitle.color, fontFamily: textFamily },
              ]}
            >{`${shown.text}... `}</Text>
          ) : null}
        </View>
      </View>
    </Overlay>
  );
}

const styles = StyleSheet.create({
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
  text: { marginTop: 20, maxWidth: 148, fontSize: 14, fontWeight: FontWeight.FontWeight_400 },
});
