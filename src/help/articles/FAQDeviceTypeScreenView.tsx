/*
 * Offers a choice of two watch models and opens the article list for the one that is pressed. The
 * choices are fixed in the code, so they appear without waiting for the network, and the product
 * request on mounting changes nothing on the screen. The chosen item travels as a whole in the
 * route parameters, and the list screen takes its heading, its section IDs and the category to
 * load from it.
 */
import { useEffect } from 'react';
import { Image, Pressable, StyleSheet, View } from 'react-native';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import type { LoginInfo } from '../../cloud/loginInfo';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { DeviceUtil } from '../../device/DeviceUtil';
import { WatchAppearanceType } from '../../device/enumerations';
import { WINDOW_WIDTH } from '../../platform/windowSize';
import type { FAQDeviceItem } from './FAQListScreen';
import { categoryId_1, categoryId_2 } from './FAQPresenter';

interface FAQDeviceTypeParams {
  loginInfo?: LoginInfo;
}

declare module '../../app/navigation/types' {
  interface Routes {
    faqDeviceTypeScreen: FAQDeviceTypeParams;
  }
}

/** The help centre has articles about both watch models. Users can read all of them. */
const watchModels: readonly FAQDeviceItem[] = [
  { pid: WatchAppearanceType.square1, name: 'WATCH KESTO', categoryId: categoryId_1 },
  { pid: WatchAppearanceType.square2, name: 'WATCH KESTO 2', categoryId: categoryId_2 },
];

/** Informs the helpdesk that a user is looking for help. The response isn't used. */
function requestProducts(): void {
  // The time is in milliseconds and is sent as a text.
  new VmWatchFetchAccess()._getVmProductList({ deviceType: 'watch', timestamp: String(Date.now()) });
}

/** Lets the user select a watch model to read about. */
export function FAQDeviceTypeScreenView({
  navigation,
  screenProps,
}: ScreenComponentProps<FAQDeviceTypeParams>) {
  const { strings } = screenProps.language;
  const { textTheme, colorTheme, imageTheme } = screenProps.theme.theme;
  const { loginInfo } = navigation.params;
  // The empty dependency list sends the request once per mount, and not again when a new theme or
  // language causes a render. `requestProducts` can be the effect itself because it returns
  // nothing. React would take a returned value for a cleanup function.
  useEffect(requestProducts, []);
  return (
    <Page>
      <View style={styles.heading}>
        <Text accessibilityRole="header" style={textTheme.faqTitle}>
          {strings('common_problem')}
        </Text>
        <Text style={[textTheme.flatListItemSectionTitle, styles.hint]}>{strings('faq_discribe')}</Text>
      </View>
      <View style={styles.tiles}>
        {watchModels.map((deviceItem) => (
          <Pressable
            key={deviceItem.pid}
            accessibilityRole="button"
            onPress={() => navigation.navigate('faqListScreen', { loginInfo, deviceItem })}
            style={({ pressed }) => [
              styles.tile,
              { backgroundColor: colorTheme.flatListItemBackGroundColor },
              pressed && styles.pressed,
            ]}
          >
            <Image
              source={DeviceUtil.getWatchIcon(deviceItem.pid, imageTheme)}
              resizeMode="contain"
              style={styles.image}
            />
            <Text style={[textTheme.flatListItemTitle, styles.name]}>{deviceItem.name}</Text>
          </Pressable>
        ))}
      </View>
    </Page>
  );
}

FAQDeviceTypeScreenView.navigationOptions = (): ScreenOptions => ({ title: '' });

/**
 * Two outer margins of 24 take 48 of the 66, which leaves 18 for the gap that `space-between` puts
 * between the tiles. In a window 390 wide, a tile gets (390 - 66) / 2 = 162 and its image 81. The
 * 66 has to change together with `marginHorizontal` in `tiles`, or the gap changes too.
 */
const tileSize = (WINDOW_WIDTH - 66) / 2;

const styles = StyleSheet.create({
  heading: { marginHorizontal: 24, gap: 8 },
  hint: { fontSize: 11 },
  tiles: { marginHorizontal: 24, flexDirection: 'row', justifyContent: 'space-between' },
  tile: {
    width: tileSize,
    height: tileSize,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
  },
  image: { width: tileSize / 2, height: tileSize / 2 },
  name: { textTransform: 'uppercase', textAlign: 'center' },
  pressed: { opacity: 0.6 },
});
