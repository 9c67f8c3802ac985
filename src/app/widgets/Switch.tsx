import { Component } from 'react';
import { Animated, Pressable, StyleSheet } from 'react-native';
import { DynamicsContext } from '../context/dynamics';

export interface SwitchProps {
  value?: boolean;
  onValueChange?: (value: boolean) => void;
}

const offPosition = 2;
const onPosition = 17;

/** Shows what `value` says and reports taps. It changes only when the caller draws it with another value. */
export class Switch extends Component<SwitchProps> {
  static override contextType = DynamicsContext;
  declare context: React.ContextType<typeof DynamicsContext>;

  private readonly toggerPostion = new Animated.Value(offPosition);

  toggleSwitch = () => this.props.onValueChange?.(!this.props.value);

  override componentDidMount() {
    this.slideKnob();
  }

  override componentDidUpdate() {
    this.slideKnob();
  }

  private slideKnob() {
    const toValue = this.props.value ? onPosition : offPosition;
    Animated.spring(this.toggerPostion, { toValue, useNativeDriver: false }).start();
  }

  override render() {
    const { value = false } = this.props;
    const { colorTheme } = this.context.theme.theme;
    return (
      <Pressable
        accessibilityRole="switch"
        accessibilityState={{ checked: value }}
        onPress={this.toggleSwitch}
        hitSlop={10}
        style={[styles.track, { backgroundColor: value ? '#FB471F' : colorTheme.switchBackgroundOffColor }]}
      >
        <Animated.View
          style={[
            styles.knob,
            {
              left: this.toggerPostion,
              backgroundColor: value ? '#F2F0F4' : colorTheme.switchToggleOffColor,
            },
          ]}
        />
      </Pressable>
    );
  }
}

const styles = StyleSheet.create({
  track: { width: 35, height: 20, borderRadius: 25 },
  knob: { position: 'absolute', top: 2, width: 16, height: 16, borderRadius: 8 },
});
