import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { WINDOW_HEIGHT, WINDOW_WIDTH } from '../../platform/windowSize';
import { useDynamicsContext } from '../context/dynamics';
import { ModalLayer } from './overlay/ModalLayer';
import { Text } from './Text';

export interface CommonAlertModalProps {
  isShow: boolean;
  /** Labels of the buttons. They default to "cancel" on the left and "confirm" on the right. */
  alertText?: { failText?: string; successText?: string };
  /** Called when the user presses the left button. */
  onFailBlock?: () => void;
  /** Called when the user presses the right button. */
  onSuccessBlock?: () => void;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/**
 * Shows a card with two buttons near the bottom edge. Taps next to it and the back key have no effect. The caller
 * closes it by setting `isShow` to false.
 */
export function CommonAlertModal(props: CommonAlertModalProps) {
  const { isShow, alertText, onFailBlock, onSuccessBlock, style, children } = props;
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  return (
    <ModalLayer visible={isShow} backdropColor={colorTheme.dialogBackgroundColor} style={styles.container}>
      <View style={[styles.card, { backgroundColor: colorTheme.viewBackgroundColor }, style]}>
        <View style={styles.content}>{children}</View>
        <View style={styles.buttons}>
          <AlertButton
            text={alertText?.failText ?? language.strings('cancel')}
            textStyle={textTheme.textTitle15}
            onPress={onFailBlock}
          />
          <View style={styles.divider} />
          <AlertButton
            text={alertText?.successText ?? language.strings('confirm')}
            textStyle={textTheme.dialogTextTitle7}
            onPress={onSuccessBlock}
          />
        </View>
      </View>
    </ModalLayer>
  );
}

interface AlertButtonProps {
  text: string;
  textStyle: TextStyle;
  onPress?: () => void;
}

function AlertButton({ text, textStyle, onPress }: AlertButtonProps) {
  return (
    <Pressable accessibilityRole="button" onPress={onPress} style={styles.button}>
      <Text style={[textStyle, styles.label]}>{text}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  container: { justifyContent: 'flex-end', paddingBottom: 25 },
  card: {
    width: 0.8 * WINDOW_WIDTH,
    minHeight: 135,
    maxHeight: 0.7 * WINDOW_HEIGHT,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  content: { marginTop: 30, marginHorizontal: 20, alignItems: 'center' },
  buttons: {
    width: '88%',
    height: 44,
    marginVertical: 12,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  button: { width: 0.35 * WINDOW_WIDTH, height: 44, alignItems: 'center', justifyContent: 'center' },
  label: { textAlign: 'center' },
  divider: { width: 1, height: 22, backgroundColor: '#eeeeee' },
});
