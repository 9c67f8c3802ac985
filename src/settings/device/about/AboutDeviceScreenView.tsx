/*
 * Draws the app's logo and name above a card with four facts about a watch. The address comes
 * straight from the params, while `AboutDeviceScreen` loads the other three independently of each
 * other, so their rows can fill in at different times.
 */
import { Image, StyleSheet, View } from 'react-native';
import { useScreenModel } from '../../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../../app/navigation/types';
import { ListCard } from '../../../app/widgets/ListCard';
import { ListRow } from '../../../app/widgets/ListRow';
import { Page } from '../../../app/widgets/Page';
import { Text } from '../../../app/widgets/Text';
import { WatchSettings } from '../../../device/enumerations';
import { _onChangeMac, type AboutDeviceParams, AboutDeviceScreen } from './AboutDeviceScreen';

export function AboutDeviceScreenView({ navigation, screenProps }: ScreenComponentProps<AboutDeviceParams>) {
  const watch = navigation.params;
  const { language, theme } = screenProps;
  const { strings } = language;
  const { imageTheme, textTheme } = theme.theme;
  // The first element of the result is skipped, because this page has no actions that would need
  // it.
  const [, { productName, swVersion, serialNumber }] = useScreenModel(() => new AboutDeviceScreen(watch));
  // Pairs of translation key and value, from top to bottom. `as const` keeps the keys as literals
  // for `strings`. A row stays visible while its value is unknown. The address is formatted here,
  // so "c4de7f10a2b1" is shown as "C4:DE:7F:10:A2:B1".
  const rows = [
    ['device_model', productName],
    ['soft_version', swVersion],
    ['mac_address', _onChangeMac(watch.mac)],
    ['snNumber', serialNumber],
  ] as const;
  return (
    <Page>
      <View style={styles.app}>
        <Image source={imageTheme.aboutLogo} resizeMode="contain" style={styles.logo} />
        <Text style={[textTheme.appTitle, styles.name]}>{WatchSettings.app_name}</Text>
      </View>
      <ListCard>
        {rows.map(([title, value]) => (
          <ListRow
            key={title}
            title={strings(title)}
            rightElement={<Text style={textTheme.flatListItemRightTitle}>{value}</Text>}
          />
        ))}
      </ListCard>
    </Page>
  );
}

// A function, because the title depends on the language, which is known only when the screen is
// shown.
AboutDeviceScreenView.navigationOptions = ({
  screenProps,
}: ScreenComponentProps<AboutDeviceParams>): ScreenOptions => ({
  title: screenProps.language.strings('about_device'),
});

const styles = StyleSheet.create({
  app: { alignItems: 'center', gap: 16, paddingVertical: 32 },
  logo: { width: 96, height: 96 },
  name: { textTransform: 'uppercase' },
});
