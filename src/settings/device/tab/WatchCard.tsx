/*
 * Draws the large card at the top of the device tab. `watch.isConnect` chooses both the background
 * and the content: `Battery` for a connected watch, `ConnectionStatus` for one that isn't. The
 * card only reports taps through `onPress`, and what a tap does is up to the parent. The sizes at
 * the end of the module feed the styles as well as the font size of the reconnect text, so that
 * both rest on the same layout.
 */
import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { ConnectingAnimation } from '../../../app/widgets/ConnectingAnimation';
import { DOT_MATRIX_WIDTH_FACTOR, getWordFontSize } from '../../../app/widgets/getTextFontSize';
import { Text } from '../../../app/widgets/Text';
import { type AccountDeviceItem, ConnectState } from '../../../device/ConnectDevicePresence';
import { DeviceUtil } from '../../../device/DeviceUtil';
import { WINDOW_WIDTH } from '../../../platform/windowSize';
import { type DeviceScreenState, UNKNOWN_BATTERY } from './deviceScreenState';

interface WatchCardProps {
  watch: AccountDeviceItem;
  /**
   * Just the fields that the two lower parts need. Both get all of `state` spread into them and
   * pick their own.
   */
  state: Pick<DeviceScreenState, 'isFocused' | 'deviceConnectState' | 'battery' | 'isCharging'>;
  onPress: () => void;
  /** Undefined if the account has only one watch. */
  onSwitchWatch?: () => void;
}

/** Shows the name and image of the watch, and its battery level or connection state. */
export function WatchCard({ watch, state, onPress, onSwitchWatch }: WatchCardProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme, textTheme } = theme.theme;
  const { strings } = language;
  const { isConnect } = watch;
  // The text style of the name depends on `isConnect` too, so change the two together to keep the
  // name readable on its background.
  const backgroundColor = isConnect ? colorTheme.accentColor : colorTheme.flatListItemBackGroundColor;
  // The switch button is a sibling of the card and not inside it, so pressing it doesn't count as
  // a press on the card.
  return (
    <View style={styles.container}>
      <Pressable
        accessibilityRole="button"
        onPress={onPress}
        style={({ pressed }) => [styles.card, { backgroundColor }, pressed && styles.pressed]}
      >
        <View style={styles.texts}>
          <Text style={isConnect ? textTheme.connectDeviceNameTitle : textTheme.textTitle10}>
            {DeviceUtil.getWatchName(watch.pid).replace('_', '')}
          </Text>
          {isConnect ? <Battery {...state} /> : <ConnectionStatus {...state} />}
        </View>
        <Image
          source={DeviceUtil.getWatchIcon(watch.pid, imageTheme)}
          resizeMode="contain"
          style={styles.image}
        />
      </Pressable>
      {onSwitchWatch && (
        <Pressable
          accessibilityRole="button"
          onPress={onSwitchWatch}
          style={({ pressed }) => [styles.switchButton, pressed && styles.pressed]}
        >
          <Text style={[textTheme.changeDeviceTitle, styles.uppercase]}>{strings('switchDevice')}</Text>
        </Pressable>
      )}
    </View>
  );
}

/**
 * A level of 80 is shown as "80%". `UNKNOWN_BATTERY` gives an empty text, so the marker value
 * never appears as a percentage.
 */
function Battery({ battery, isCharging }: Pick<DeviceScreenState, 'battery' | 'isCharging'>) {
  const { theme, language } = useDynamicsContext();
  const { textTheme } = theme.theme;
  return (
    <View>
      <Text style={textTheme.textTitle12}>{battery === UNKNOWN_BATTERY ? '' : `${battery}%`}</Text>
      <Text style={textTheme.deviceConnectStateTitle}>{isCharging ? language.strings('charging') : ''}</Text>
    </View>
  );
}

function ConnectionStatus({
  isFocused,
  deviceConnectState,
}: Pick<DeviceScreenState, 'isFocused' | 'deviceConnectState'>) {
  const { theme, language } = useDynamicsContext();
  const { imageTheme, textTheme } = theme.theme;
  // `clickAnunated` is the state that `WatchConnector` sets on iOS right after the tap. It looks
  // the same as `connecting`, so the user sees a response at once.
  if (deviceConnectState === ConnectState.connecting || deviceConnectState === ConnectState.clickAnunated) {
    // The animation plays only while the tab has focus.
    return <ConnectingAnimation dotWave={imageTheme.deviceReconnectingIcon} playing={isFocused} />;
  }
  // Every state other than the two above ends here, so the card invites a tap even if the state is
  // neither connecting nor disconnected.
  const text = language.strings('reconnect');
  const textStyle = textTheme.deviceDisConnectTitle;
  return (
    <View style={styles.status}>
      <Text
        style={[
          textStyle,
          styles.uppercase,
          { flexShrink: 1, fontSize: getWordFontSize(text, textStyle, MAX_WORD_WIDTH) },
        ]}
      >
        {text}
      </Text>
      <Image source={imageTheme.deviceDisconnectedRightIcon} style={styles.arrow} />
    </View>
  );
}

/**
 * Shared by the styles and `MAX_WORD_WIDTH`: a size changed only in the styles would make the
 * calculated width wrong. With a window width of 390, the text gets 390 - 2 * (20 + 20) - 100 - 16
 * = 194, which is then multiplied by `DOT_MATRIX_WIDTH_FACTOR`. The components above can use these
 * constants because they read them only when they render, after the module has loaded.
 */
const MARGIN = 20;
const PADDING = 20;
const IMAGE_WIDTH = 100;
const ARROW_SIZE = 16;
/** Width of the space next to the image and the arrow. */
const MAX_WORD_WIDTH =
  (WINDOW_WIDTH - 2 * (MARGIN + PADDING) - IMAGE_WIDTH - ARROW_SIZE) * DOT_MATRIX_WIDTH_FACTOR;

/**
 * The texts and the image are both 135 high and centered in the card of 170, which leaves 17.5
 * above and below. `space-between` puts the name level with the top of the image and the status
 * level with its bottom.
 */
const styles = StyleSheet.create({
  container: { marginHorizontal: MARGIN },
  card: {
    height: 170,
    borderRadius: 20,
    paddingHorizontal: PADDING,
    flexDirection: 'row',
    alignItems: 'center',
  },
  texts: { flex: 1, height: 135, justifyContent: 'space-between' },
  image: { width: IMAGE_WIDTH, height: 135 },
  status: { flexDirection: 'row', alignItems: 'center' },
  arrow: { width: ARROW_SIZE, height: ARROW_SIZE },
  switchButton: { height: 36, alignItems: 'center', justifyContent: 'center' },
  uppercase: { textTransform: 'uppercase' },
  pressed: { opacity: 0.8 },
});
