import { Image, StyleSheet } from 'react-native';
import type { ScreenInput, ScreenOptions } from '../../../app/navigation/types';
import { ListCard } from '../../../app/widgets/ListCard';
import { ListRow } from '../../../app/widgets/ListRow';
import { Page } from '../../../app/widgets/Page';
import type { LoginInfo } from '../../../cloud/loginInfo';
import { openRow, rowTap } from '../settingRow';
import { moreRowsOf } from './moreRows';

interface MoreSettingParams {
  mac: string;
  pid: string;
  loginInfo: LoginInfo;
}

declare module '../../../app/navigation/types' {
  interface Routes {
    moreSettingScreen: MoreSettingParams;
  }
}

/** The settings of a watch that have no row of their own on the device tab. */
export function MoreSettingScreenView({ navigation, screenProps }: ScreenInput<MoreSettingParams>) {
  const { language, theme } = screenProps;
  const { loginInfo, ...watch } = navigation.params;
  return (
    <Page>
      {moreRowsOf(watch.pid).map((row) => (
        <ListCard key={row.type}>
          <ListRow
            title={language.strings(row.title)}
            right={<Image source={theme.theme.imageTheme[row.icon]} style={styles.icon} />}
            onPress={() => void openRow(row, rowTap(navigation, watch, loginInfo))}
          />
        </ListCard>
      ))}
    </Page>
  );
}

MoreSettingScreenView.navigationOptions = ({
  screenProps,
}: ScreenInput<MoreSettingParams>): ScreenOptions => ({
  title: screenProps.language.strings('more'),
});

const styles = StyleSheet.create({ icon: { width: 24, height: 24 } });
