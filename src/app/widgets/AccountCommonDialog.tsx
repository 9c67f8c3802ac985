import { Component, Fragment, type ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { phone } from '../../platform/phone';
import { DynamicsContext } from '../context/dynamics';
import { AnimatedDialog, type AnimatedDialogProps } from './AnimatedDialog';
import { bounceWidth } from './bounceWidth';
import { Text } from './Text';

export interface AccountCommonDialogProps
  extends Omit<AnimatedDialogProps, 'buttons' | 'buttonsContainerStyle'> {
  dialogLayoutPreset?: 'full' | 'center' | 'large';
  buttonsDirection?: 'column' | 'row';
  /** Only the positive button. */
  singleButton?: boolean;
  showButtons?: boolean;
  /** A third button, at the end of a column. */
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
  /** Drawn in place of `message`. */
  MessageComponent?: ReactNode;
}

/** The question dialog of the account screens. The caller clears `visible`. */
export class AccountCommonDialog extends Component<AccountCommonDialogProps> {
  static override contextType = DynamicsContext;
  declare context: React.ContextType<typeof DynamicsContext>;

  getPositiveButton() {
    const { positiveButtonTitle = 'Yes', positiveButtonTitleStyle, positiveButtonStyle } = this.props;
    const { accentColor } = this.context.theme.theme.colorTheme;
    return (
      <DialogButton
        title={positiveButtonTitle}
        titleStyle={[{ color: accentColor }, positiveButtonTitleStyle]}
        style={positiveButtonStyle}
        onPress={() => this.press(this.props.onPositiveButtonPress)}
      />
    );
  }

  getNegativeButton() {
    const { negativeButtonTitle = 'No', negativeButtonTitleStyle, negativeButtonStyle } = this.props;
    return (
      <DialogButton
        title={negativeButtonTitle}
        titleStyle={[{ color: '#000000' }, negativeButtonTitleStyle]}
        style={negativeButtonStyle}
        onPress={() => this.press(this.props.onNegativeButtonPress)}
      />
    );
  }

  private press(operation: (() => void) | undefined) {
    operation?.();
    this.props.onRequestClose?.();
  }

  getButtons(): ReactNode {
    const { showButtons = true, singleButton, buttonsDirection, extendsButton } = this.props;
    if (!showButtons) return undefined;
    if (singleButton) return this.getPositiveButton();
    if (buttonsDirection !== 'column' || !extendsButton) {
      return (
        <Fragment>
          <View style={styles.space} />
          {this.getNegativeButton()}
          {this.getPositiveButton()}
        </Fragment>
      );
    }
    return (
      <Fragment>
        {this.getNegativeButton()}
        <View style={styles.divider} />
        {this.getPositiveButton()}
        <View style={styles.divider} />
        {extendsButton}
      </Fragment>
    );
  }

  override render() {
    const {
      dialogLayoutPreset = 'center',
      dialogStyle,
      message,
      messageStyle,
      MessageComponent,
    } = this.props;
    const text = message ? <Text style={[styles.message, messageStyle]}>{message}</Text> : null;
    return (
      <AnimatedDialog
        {...this.props}
        buttons={this.getButtons()}
        buttonsContainerStyle={this.props.buttonsDirection === 'column' && styles.column}
        dialogStyle={[styles.card, presetSize(dialogLayoutPreset), dialogStyle]}
      >
        {MessageComponent ?? text}
        {this.props.children}
      </AnimatedDialog>
    );
  }
}

function presetSize(preset: 'full' | 'center' | 'large'): ViewStyle {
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

function DialogButton({ title, titleStyle, style, onPress }: DialogButtonProps) {
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      style={({ pressed }) => [styles.button, style, styles.buttonPlace, pressed && styles.pressed]}
    >
      <Text style={[styles.buttonTitle, titleStyle]}>{title}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: 10, overflow: 'hidden' },
  message: { marginBottom: 16 },
  column: { height: 150, flexDirection: 'column' },
  space: { width: 155, height: 46 },
  divider: { width: 260, height: 1, backgroundColor: '#eeeeee' },
  button: { height: 46, backgroundColor: '#FDFDFE' },
  buttonPlace: { width: 60, alignItems: 'center', justifyContent: 'center', paddingBottom: 12 },
  buttonTitle: { fontWeight: 'bold', textAlign: 'center' },
  pressed: { opacity: 0.2 },
});
