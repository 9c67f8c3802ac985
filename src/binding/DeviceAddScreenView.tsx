/*
 * Draws the state of a DeviceAddScreen model, which does the connecting, and sends the tap on the
 * finish button back to it. The model's percentage drives the fill height and colours of the disc
 * and picks the text that asks for confirmation. Its addFlag switches the remaining status text
 * and reveals the button. That button calls the same _editBack that the model hands to the header,
 * so both ways out share one closing path.
 */
import { Image, Pressable, ScrollView, StatusBar, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDynamicsContext } from '../app/context/dynamics';
import { useScreenModel } from '../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../app/navigation/types';
import { Text } from '../app/widgets/Text';
import { WINDOW_WIDTH } from '../platform/windowSize';
import { type DeviceAddParams, DeviceAddScreen } from './DeviceAddScreen';

/** At this progress, the watch asks its wearer to confirm. */
const CONFIRMATION_PERCENT = 65;
/** From this progress on, the disc is filled with the accent colour. */
const CONNECTED_PERCENT = 40;

/** Shows the progress while a new watch is connected and added to the account. */
export function DeviceAddScreenView({ navigation }: ScreenComponentProps<DeviceAddParams>) {
  // The model's _editBack is an arrow function property, so it can be given to onPress without
  // being bound.
  const [model, { real_progress, addFlag }] = useScreenModel(
    () => new DeviceAddScreen(navigation, navigation.params),
  );
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme, statusBarTheme } = theme.theme;
  const { bottom } = useSafeAreaInsets();
  // The confirmation text takes precedence over this key, but only at exactly 65. So 64 gives
  // 'connectting', 65 gives 'confirm_bond' and 66 gives 'connectting' again. The model sets
  // addFlag and 100 in one update, so 'connect_finish' appears together with the full disc.
  const statusTextKey = addFlag ? 'connect_finish' : 'connectting';
  return (
    <View style={[styles.screen, { backgroundColor: colorTheme.backGroundColor, paddingBottom: bottom }]}>
      <StatusBar translucent backgroundColor="transparent" barStyle={statusBarTheme} />
      <ScrollView contentContainerStyle={styles.column}>
        <ProgressDisc percent={real_progress} />
        <Text style={[textTheme.addDeviceStateTitle, styles.statusText]}>
          {language.strings(real_progress === CONFIRMATION_PERCENT ? 'confirm_bond' : statusTextKey)}
        </Text>
        <ConnectionTips />
      </ScrollView>
      {addFlag && (
        <Pressable
          accessibilityRole="button"
          onPress={model._editBack}
          style={[styles.button, { backgroundColor: colorTheme.accentColor }]}
        >
          <Text style={textTheme.buttonAddTitle}>{language.strings('connect_finish_tip')}</Text>
        </Pressable>
      )}
    </View>
  );
}

// With the swipe gesture off, the user leaves through controls that call _editBack, which also
// cancels an unfinished attempt.
DeviceAddScreenView.navigationOptions = ({ screenProps }: ScreenComponentProps): ScreenOptions => ({
  title: screenProps.language.strings('add_device'),
  gestureEnabled: false,
});

/** Fills from the bottom, so that the whole number is on the filled part when its colour changes. */
function ProgressDisc({ percent }: { percent: number }) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  // The threshold is inclusive: 39 still has the pale fill colour, 40 has the accent colour.
  const fillColor =
    percent >= CONNECTED_PERCENT ? colorTheme.accentColor : colorTheme.progressBackgroundColor1;
  // This threshold is exclusive, unlike the one above: 65 keeps the old text colour and 66 changes
  // it. The number sits in the middle of the disc, at 50% of its height, so at 66 the fill reaches
  // 16% of the height above that middle.
  const textColor =
    percent > CONFIRMATION_PERCENT ? colorTheme.progressEndColor1 : colorTheme.progressCenterColor;
  // The fill is placed before the text, so the number is drawn on top of it. It is a plain
  // rectangle whose height is a percentage of the disc, and the disc's hidden overflow cuts it to
  // a circle.
  return (
    <View
      accessibilityRole="progressbar"
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={percent}
      style={[styles.outline, { borderColor: colorTheme.progressBackgroundColor }]}
    >
      <View style={styles.disc}>
        <View style={[styles.fill, { height: `${percent}%`, backgroundColor: fillColor }]} />
        <Text style={[textTheme.progressTitle1, { color: textColor }]}>{percent}%</Text>
      </View>
    </View>
  );
}

function ConnectionTips() {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme, imageTheme } = theme.theme;
  // `as const` keeps the tip keys as literal types; without it, tipKey would widen to string.
  return (
    <View style={[styles.tips, { backgroundColor: colorTheme.flatListItemBackgroundColor1 }]}>
      <View style={styles.tipsTitle}>
        <Image source={imageTheme.otaUpdateWaringIcon} style={styles.warning} />
        <Text style={textTheme.flatListItemTitle}>{language.strings('connect_title')}</Text>
      </View>
      {(['connect_tip1', 'connect_tip2', 'connect_tip3'] as const).map((tipKey) => (
        <Text key={tipKey} style={textTheme.addDeviceStateTitle}>
          {language.strings(tipKey)}
        </Text>
      ))}
    </View>
  );
}

/**
 * Computed once when the module loads, so the size doesn't follow later changes of the window. A
 * width of 360 gives 194.4, rounded to 194.
 */
const discSize = Math.round(WINDOW_WIDTH * 0.54);
/**
 * The gap between the outline and the disc. With a disc of 194, the outline is 194 + 2 * (12 + 1)
 * = 220 wide, so its radius of 194 exceeds half its width and still gives a full circle.
 */
const outlinePadding = 12;

const styles = StyleSheet.create({
  screen: { flex: 1 },
  column: { alignItems: 'center', paddingHorizontal: 22, paddingTop: 40, paddingBottom: 24 },
  outline: { borderWidth: 1, borderRadius: discSize, padding: outlinePadding },
  disc: {
    width: discSize,
    height: discSize,
    borderRadius: discSize / 2,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
  },
  fill: { position: 'absolute', left: 0, right: 0, bottom: 0 },
  statusText: { marginTop: 32, textAlign: 'center' },
  tips: { alignSelf: 'stretch', marginTop: 40, borderRadius: 20, padding: 20, gap: 8 },
  tipsTitle: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  warning: { width: 24, height: 24 },
  button: {
    height: 56,
    marginHorizontal: 22,
    marginTop: 12,
    marginBottom: 24,
    borderRadius: 28,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
