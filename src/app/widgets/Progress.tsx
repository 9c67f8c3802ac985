import { Component } from 'react';
import {
  ActivityIndicator,
  Animated,
  type ColorValue,
  Easing,
  Image,
  type ImageSourcePropType,
  StyleSheet,
  View,
} from 'react-native';
import { systemClock } from '../../platform/clock';
import { isBrowser } from './isBrowser';
import { type OverlayHandle, openOverlay } from './overlay/overlays';
import { Text } from './Text';
import { viewAnimations } from './viewAnimations';

export { WINDOW_HEIGHT, WINDOW_WIDTH } from '../../platform/windowSize';

export interface ProgressOptions {
  imgSource?: ImageSourcePropType;
  /** Called when the card's entrance animation has finished. */
  onShow?: () => void;
  message?: string;
  imageTintColor?: ColorValue;
  /** Whether to show a spinner instead of the image. */
  rotate?: boolean;
}

interface ProgressProps extends ProgressOptions {
  animationDuration?: number;
}

const blockBackKey = () => {};

/** Shows a card that covers the whole app and that the user can't close. Only one card is shown at a time. */
export class Progress extends Component<ProgressProps> {
  private static componentView: OverlayHandle | undefined;

  /** Shows the card, or updates the current one. If a duration is given, the card is hidden after that time. */
  static async showProgress({ duration = 0, ...options }: ProgressOptions & { duration?: number } = {}) {
    const card = <Progress {...options} />;
    if (Progress.componentView) Progress.componentView.update(card);
    else Progress.componentView = openOverlay('progress', card, blockBackKey);
    if (duration <= 0) return;
    await new Promise<void>((resolve) => systemClock.setTimeout(resolve, duration));
    await Progress.hideProgress();
  }

  /** Hides the card. Returns undefined if none is shown. */
  static hideProgress(): Promise<void> | undefined {
    if (!Progress.componentView) return undefined;
    Progress.componentView.close();
    Progress.componentView = undefined;
    return Promise.resolve();
  }

  private readonly entranceProgress = new Animated.Value(0);

  override componentDidMount() {
    Animated.timing(this.entranceProgress, {
      toValue: 1,
      duration: this.props.animationDuration ?? 300,
      easing: Easing.out(Easing.ease),
      useNativeDriver: !isBrowser,
    }).start(({ finished }) => finished && this.props.onShow?.());
  }

  override render() {
    const { imgSource, message, imageTintColor = 'blue', rotate } = this.props;
    return (
      <View style={styles.window}>
        <Animated.View style={[styles.card, viewAnimations.bounceIn(this.entranceProgress)]}>
          {rotate ? (
            <ActivityIndicator size="large" color={imageTintColor} />
          ) : (
            <Image source={imgSource} tintColor={imageTintColor} style={styles.picture} />
          )}
          {message ? (
            <Text numberOfLines={1} style={styles.message}>
              {message}
            </Text>
          ) : null}
        </Animated.View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  window: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  card: {
    minWidth: 220,
    minHeight: 140,
    padding: 20,
    borderRadius: 20,
    backgroundColor: '#FFFFFF',
    alignItems: 'center',
    justifyContent: 'center',
    boxShadow: '2px 2px 6px rgba(0, 0, 0, 0.6)',
    elevation: 6,
  },
  picture: { width: 40, height: 40 },
  message: { marginTop: 10, fontSize: 16, color: '#000000', textAlign: 'center' },
});
