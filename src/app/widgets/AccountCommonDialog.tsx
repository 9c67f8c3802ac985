/*
 * Fills an `AnimatedDialog` with a message and ready-made answer buttons. The props go through to
 * that dialog, while `getButtons` turns the button props into its `buttons` and `getPresetSize`
 * turns the preset into the card's size. No visibility is stored here: a press runs the button's
 * own callback and then `onRequestClose`, and the dialog stays open until the caller changes
 * `visible`.
 */
import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { phone } from '../../platform/phone';
import { useDynamicsContext } from '../context/dynamics';
import { AnimatedDialog, type AnimatedDialogProps } from './AnimatedDialog';
import { bounceWidth } from './bounceWidth';
import { Text } from './Text';

/**
 * The two omitted props are computed from the button props below, so callers can't set them.
 */
export interface AccountCommonDialogProps
  extends Omit<AnimatedDialogProps, 'buttons' | 'buttonsContainerStyle'> {
  dialogLayoutPreset?: 'full' | 'center' | 'large';
  buttonsDirection?: 'column' | 'row';
  /** Whether to show only the positive button. */
  singleButton?: boolean;
  showButtons?: boolean;
  /** A third button. It's shown only if the buttons are in a column. */
  extendsButton?: ReactNode;
  positiveButtonTitle?: string;
  negativeButtonTitle?: string;
  positiveButtonTitleStyle?: StyleProp<TextStyle>;
  negativeButtonTitleStyle?: StyleProp<TextStyle>;
  positiveButtonStyle?: StyleProp<ViewStyle>;
  negativeButtonStyle?: StyleProp<ViewStyle>;
  onPositiveButtonPress?: () => void;
  onNegativeButtonPress?: () => void;
  message?: string;
  messageStyle?: StyleProp<TextStyle>;
  /** Replaces `message`. */
  MessageComponent?: ReactNode;
}

/** Shows a confirmation dialog on the account screens. The caller closes it by setting `visible` to false. */
export function AccountCommonDialog(props: AccountCommonDialogProps) {
  // The spread of `props` in the returned element has to stay first, because the attributes after
  // it replace the caller's raw values. `dialogStyle` comes last in its array, so a caller can
  // still override the preset's size.
  const { dialogLayoutPreset = 'center', buttonsDirection, dialogStyle, children } = props;
  const { message, messageStyle, MessageComponent } = props;
  const { accentColor } = useDynamicsContext().theme.theme.colorTheme;
  // An empty message gives no element, so its bottom margin doesn't leave a gap.
  const messageElement = message ? <Text style={[styles.message, messageStyle]}>{message}</Text> : null;
  return (
    <AnimatedDialog
      {...props}
      buttons={getButtons(props, accentColor)}
      buttonsContainerStyle={buttonsDirection === 'column' && styles.column}
      dialogStyle={[styles.card, getPresetSize(dialogLayoutPreset), dialogStyle]}
    >
      {MessageComponent ?? messageElement}
      {children}
    </AnimatedDialog>
  );
}

/**
 * A plain function that calls no hooks, which is why the accent colour is passed in.
 */
function getButtons(props: AccountCommonDialogProps, accentColor: string): ReactNode {
  const { showButtons = true, singleButton, buttonsDirection, extendsButton, onRequestClose } = props;
  // With `undefined`, `AnimatedDialog` leaves out the whole button area, including its padding.
  if (!showButtons) return undefined;
  // The button's own callback runs first, so it sees the state from before the close request.
  // `onRequestClose` is called here even if the dialog isn't `cancelable`, since that prop only
  // concerns dismissing it without a button.
  const createPressHandler = (onPress: (() => void) | undefined) => () => {
    onPress?.();
    onRequestClose?.();
  };
  const positiveButton = (
    <DialogButton
      title={props.positiveButtonTitle ?? 'Yes'}
      titleStyle={[{ color: accentColor }, props.positiveButtonTitleStyle]}
      style={props.positiveButtonStyle}
      onPress={createPressHandler(props.onPositiveButtonPress)}
    />
  );
  // Takes precedence over `buttonsDirection` and `extendsButton`.
  if (singleButton) return positiveButton;
  const negativeButton = (
    <DialogButton
      title={props.negativeButtonTitle ?? 'No'}
      titleStyle={[{ color: '#000000' }, props.negativeButtonTitleStyle]}
      style={props.negativeButtonStyle}
      onPress={createPressHandler(props.onNegativeButtonPress)}
    />
  );
  // `extendsButton` is inserted as it is, so it has to request closing by itself. Two buttons of
  // 46 and two dividers of 1 use 94 of the column's height of 150, which leaves 56 for it.
  if (buttonsDirection === 'column' && extendsButton) {
    return (
      <>
        {negativeButton}
        <View style={styles.divider} />
        {positiveButton}
        <View style={styles.divider} />
        {extendsButton}
      </>
    );
  }
  // The spacer pushes the buttons to the end of the row and is the part that shrinks when labels
  // are long. In a card of 300, 284 remain inside the padding, and 155 + 60 + 60 = 275 fits with
  // the shortest buttons.
  return (
    <>
      <View style={styles.space} />
      {negativeButton}
      {positiveButton}
    </>
  );
}

/**
 * Reads the window's width at each call, so a render after a resize gets the new size. For a width
 * of 360, `full` gives a card of 344, while `center` stays at 300.
 */
function getPresetSize(preset: 'full' | 'center' | 'large'): ViewStyle {
  const { width } = phone.window;
  const sizes = {
    full: { width: width - 16, maxWidth: width },
    center: { width: 300, maxWidth: 320 },
    large: { width: bounceWidth(340) - 52, maxWidth: width },
  };
  return sizes[preset];
}

interface DialogButtonProps {
  title: string;
  titleStyle: StyleProp<TextStyle>;
  style: StyleProp<ViewStyle>;
  onPress: () => void;
}

/**
 * `buttonLayout` comes after the caller's `style`, so callers can change the height or background,
 * but not the minimum width or the padding it sets.
 */
function DialogButton({ title, titleStyle, style, onPress }: DialogButtonProps) {
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      style={({ pressed }) => [styles.button, style, styles.buttonLayout, pressed && styles.pressed]}
    >
      <Text style={[styles.buttonTitle, titleStyle]}>{title}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: 10, overflow: 'hidden' },
  message: { marginBottom: 16 },
  column: { height: 150, flexDirection: 'column' },
  space: { width: 155, height: 46, flexShrink: 1 },
  divider: { width: 260, height: 1, backgroundColor: '#eeeeee' },
  button: { height: 46, backgroundColor: '#FDFDFE' },
  // A minimum instead of a fixed width, so that long labels aren't cut off.
  buttonLayout: {
    minWidth: 60,
    paddingHorizontal: 6,
    paddingBottom: 12,
    alignItems: 'center',
    justifyContent: 'center',
  },
  buttonTitle: { fontWeight: 'bold', textAlign: 'center' },
  pressed: { opacity: 0.2 },
});
