import { Component, type ReactNode } from 'react';
import { Animated, Easing, type StyleProp, type ViewStyle } from 'react-native';
import {
  PanGestureHandler,
  type PanGestureHandlerGestureEvent,
  type PanGestureHandlerStateChangeEvent,
  State,
} from 'react-native-gesture-handler';
import { getSlideDuration } from './motion';

export interface DragVerticalViewProps {
  enableDrag?: boolean;
  /**
   * Called when the user releases the content after dragging it down by more than 150. Later changes of this prop are
   * ignored.
   */
  starMoveCallback?: (distance: number) => void;
  /** Vertical offset that the content slides to after each update. 0 has no effect. */
  changePosition?: number;
  boxStyle?: StyleProp<ViewStyle>;
  isCtrlPointMode?: boolean;
  longPressToDrag?: boolean;
  children?: ReactNode;
}

const MIN_CLOSING_DISTANCE = 150;

/** Lets the user drag a sheet down, and tells the caller if they dragged it far enough to close it. */
export class DragVerticalView extends Component<DragVerticalViewProps> {
  private readonly _translateY = new Animated.Value(0);
  private readonly starMoveCallback = this.props.starMoveCallback;
  private hasDragStarted = false;

  /** Slides the content to a vertical offset. */
  _onAnimatedChangeY = (toValue: number) => {
    Animated.timing(this._translateY, {
      toValue,
      duration: getSlideDuration(300),
      easing: Easing.linear,
      useNativeDriver: false,
    }).start();
  };

  /** When the user releases the content, reports the distance if it was long enough, or moves the content back. */
  _onPanHandlerStateChange = ({ nativeEvent }: PanGestureHandlerStateChangeEvent) => {
    const { state, oldState, translationY } = nativeEvent;
    if (oldState === State.ACTIVE) {
      if (translationY > MIN_CLOSING_DISTANCE) this.starMoveCallback?.(translationY);
      else this._translateY.setValue(0);
    }
    if (state === State.ACTIVE) this.hasDragStarted = true;
  };

  /** Moves the content with the finger, but only downwards. */
  _onPanGestureEvent = ({ nativeEvent }: PanGestureHandlerGestureEvent) => {
    const { translationY } = nativeEvent;
    if (this.hasDragStarted && this.props.enableDrag && translationY >= 0)
      this._translateY.setValue(translationY);
  };

  override componentDidUpdate() {
    if (this.props.changePosition) this._onAnimatedChangeY(this.props.changePosition);
  }

  override render() {
    const dragStyle = { transform: [{ translateY: this._translateY }] };
    return (
      <PanGestureHandler
        onGestureEvent={this._onPanGestureEvent}
        onHandlerStateChange={this._onPanHandlerStateChange}
      >
        <Animated.View style={[dragStyle, { backgroundColor: 'transparent' }, this.props.boxStyle]}>
          {this.props.children}
        </Animated.View>
      </PanGestureHandler>
    );
  }
}
