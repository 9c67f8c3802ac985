/*
 * Builds one card per additional setting that the watch's `pid` yields, so the list can differ
 * between watches. Pressing a row passes it to `openSetting` together with a context made from the
 * navigation, the watch and the login.
 */
import { Image, StyleSheet } from 'react-native';
import type { ScreenComponentProps, ScreenOptions } from '../../../app/navigation/types';
import { ListCard } from '../../../app/widgets/ListCard';
import { ListRow } from '../../../app/widgets/ListRow';
import { Page } from '../../../app/widgets/Page';
import type { LoginInfo } from '../../../cloud/loginInfo';
import { createRowContext, openSetting } from '../settingRow';
import { getAdditionalSettingRows } from './additionalSettingRows';

interface MoreSettingParams {
  mac: string;
  pid: string;
  loginInfo: LoginInfo;
}

/**
 * Merges this route into the shared `Routes` interface, which ties the route name to its params.
 */
declare module '../../../app/navigation/types' {
  interface Routes {
    moreSettingScreen: MoreSettingParams;
  }
}

/** Shows the watch settings that aren't on the device tab. */
export function MoreSettingScreenView({ navigation, screenProps }: ScreenComponentProps<MoreSettingParams>) {
  const { language, theme } = screenProps;
  // Splits the params in two: `watch` keeps everything except `loginInfo`, that is `mac` and
  // `pid`, because the row context takes them separately.
  const { loginInfo, ...watch } = navigation.params;
  return (
    <Page>
      {getAdditionalSettingRows(watch.pid).map((row) => (
        <ListCard key={row.type}>
          <ListRow
            title={language.strings(row.title)}
            rightElement={<Image source={theme.theme.imageTheme[row.icon]} style={styles.icon} />}
            onPress={() => void openSetting(row, createRowContext(navigation, watch, loginInfo))}
          />
        </ListCard>
      ))}
    </Page>
  );
}

MoreSettingScreenView.navigationOptions = ({
  screenProps,
}: ScreenComponentProps<MoreSettingParams>): ScreenOptions => ({
  title: screenProps.language.strings('more'),
});

const styles = StyleSheet.create({ icon: { width: 24, height: 24 } });
