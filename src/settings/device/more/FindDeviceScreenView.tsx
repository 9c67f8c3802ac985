/*
 * Shows the watch's picture and name above a button that starts or stops its ringing. The model
 * sends the commands and holds `isRing`, from which the button takes its text.
 */
import { Image, StyleSheet, View } from 'react-native';
import { useScreenModel } from '../../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../../app/navigation/types';
import { FooterButton } from '../../../app/widgets/FooterButton';
import { Page } from '../../../app/widgets/Page';
import { Text } from '../../../app/widgets/Text';
import { DeviceUtil } from '../../../device/DeviceUtil';
import { type FindDeviceParams, FindDeviceScreen } from './FindDeviceScreen';

export function FindDeviceScreenView({ navigation, screenProps }: ScreenComponentProps<FindDeviceParams>) {
  // `pid` selects the picture and the name, while the last four characters of `mac` tell apart
  // watches of the same model: a `mac` ending in 3f9c adds 3F9C.
  const { mac, pid } = navigation.params;
  const { language, theme } = screenProps;
  const { imageTheme, textTheme } = theme.theme;
  // `isRing` turns true only after the watch has accepted the command, so the button keeps its
  // `ring` text until then.
  const [model, { isRing }] = useScreenModel(() => new FindDeviceScreen(mac));
  return (
    <Page
      isScrollable={false}
      footer={
        <FooterButton text={language.strings(isRing ? 'stop_ring' : 'ring')} onPress={model.toggleRinging} />
      }
    >
      <View style={styles.watch}>
        <Image source={DeviceUtil.getWatchIcon(pid, imageTheme)} resizeMode="contain" style={styles.image} />
        <Text style={[textTheme.deviceNameText, styles.name]}>
          {DeviceUtil.getWatchName(pid) + mac.slice(-4)}
        </Text>
      </View>
    </Page>
  );
}

FindDeviceScreenView.navigationOptions = ({
  screenProps,
}: ScreenComponentProps<FindDeviceParams>): ScreenOptions => ({
  title: screenProps.language.strings('find_device'),
});

/**
 * The uppercase applies to the whole line, name and suffix, and only to its display.
 */
const styles = StyleSheet.create({
  watch: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 24, paddingHorizontal: 20 },
  image: { width: 200, height: 270 },
  name: { textAlign: 'center', textTransform: 'uppercase' },
});
