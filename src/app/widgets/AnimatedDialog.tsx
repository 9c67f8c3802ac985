/*
 * Draws a card inside a `ModalLayer`, which supplies the `progress` value that drives the card's
 * animation. `visible` decides both whether the layer is shown and which of the two animations
 * turns `progress` into a style. The class keeps no state of its own, so opening and closing are
 * up to the owner, who hears about them through `onShow` and `onRequestClose`.
 */
import { Component, type ReactNode } from 'react';
import { Animated, type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { ModalLayer } from './overlay/ModalLayer';
import { Text } from './Text';
import { type ViewAnimation, viewAnimations } from './viewAnimations';

export interface AnimatedDialogProps {
  visible?: boolean;
  title?: string;
  titleStyle?: StyleProp<TextStyle>;
  contentStyle?: StyleProp<ViewStyle>;
  buttons?: ReactNode;
  buttonsContainerStyle?: StyleProp<ViewStyle>;
  dialogStyle?: StyleProp<ViewStyle>;
  /**
   * Whether the dialog asks to be closed (`onRequestClose`) when the user taps next to the card or presses the back
   * key.
   */
  cancelable?: boolean;
  onRequestClose?: () => void;
  /**
   * Called once per opening, not on each render while the dialog is visible.
   */
  onShow?: () => void;
  animationIn?: ViewAnimation;
  animationOut?: ViewAnimation;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/**
 * Shows a card with a title and the caller's buttons. It appears and disappears with the animations named in the props.
 */
export class AnimatedDialog extends Component<AnimatedDialogProps> {
  /**
   * A dialog that's mounted already visible never goes through the change that
   * `componentDidUpdate` looks for, so it's reported here.
   */
  override componentDidMount() {
    if (this.props.visible) this.props.onShow?.();
  }

  override componentDidUpdate(previousProps: AnimatedDialogProps) {
    if (this.props.visible && !previousProps.visible) this.props.onShow?.();
  }

  /**
   * The exit animation gets the inverted value, for example 0.7 when `progress` is 0.3, so it
   * advances while `progress` falls. Both animations can thus be written in the same direction.
   */
  private getAnimationStyle(progress: Animated.Value) {
    const { visible, animationIn = 'pulse', animationOut = 'fadeOut' } = this.props;
    return visible
      ? viewAnimations[animationIn](progress)
      : viewAnimations[animationOut](Animated.subtract(1, progress));
  }

  /**
   * An empty title gives no element, so its bottom margin doesn't push the content down.
   */
  renderTitle() {
    const { title, titleStyle } = this.props;
    return title ? <Text style={[styles.title, titleStyle]}>{title}</Text> : null;
  }

  renderContent() {
    return (
      <View style={[styles.content, this.props.contentStyle]}>
        {this.renderTitle()}
        {this.props.children}
      </View>
    );
  }

  renderButtons() {
    const { buttons, buttonsContainerStyle } = this.props;
    return buttons ? <View style={[styles.buttons, buttonsContainerStyle]}>{buttons}</View> : null;
  }

  override render() {
    // Without `cancelable` the layer gets no dismiss handler at all. The animation's style comes
    // last on the card, so it wins over the same fields in `dialogStyle`.
    const { visible = false, cancelable, onRequestClose, style, dialogStyle } = this.props;
    return (
      <ModalLayer
        visible={visible}
        label={this.props.title}
        onDismiss={cancelable ? onRequestClose : undefined}
        style={style}
      >
        {(progress) => (
          <Animated.View style={[styles.card, dialogStyle, this.getAnimationStyle(progress)]}>
            {this.renderContent()}
            {this.renderButtons()}
          </Animated.View>
        )}
      </ModalLayer>
    );
  }
}

const styles = StyleSheet.create({
  card: {
    borderRadius: 8,
    backgroundColor: '#FFFFFF',
    alignItems: 'center',
    boxShadow: '1px 2px 4px rgba(0, 0, 0, 0.24)',
  },
  title: { marginBottom: 20, fontSize: 20, color: '#000000DD', textAlign: 'center' },
  content: { width: '100%', padding: 16, pointerEvents: 'box-none' },
  buttons: { maxWidth: '100%', paddingHorizontal: 8, flexDirection: 'row', alignItems: 'center' },
});
