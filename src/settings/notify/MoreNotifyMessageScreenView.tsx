import { FlatList, StyleSheet, View } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { SwitchRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { type MoreNotifyMessageParams, MoreNotifyMessageScreen } from './MoreNotifyMessageScreen';

type Input = ScreenInput<MoreNotifyMessageParams>;

export function MoreNotifyMessageScreenView({ navigation, screenProps }: Input) {
  const [model, state] = useScreenModel(() => new MoreNotifyMessageScreen(navigation));
  const { imageTheme, colorTheme } = screenProps.theme.theme;
  const divider = { backgroundColor: colorTheme.flatListItemDividerColor };
  return (
    <Page isScrolled={false}>
      <FlatList
        data={state.msgRenderConfigs}
        // Some phones name an app twice.
        keyExtractor={({ packageName }, index) => `${packageName} ${index}`}
        showsVerticalScrollIndicator={false}
        ItemSeparatorComponent={() => <View style={[styles.divider, divider]} />}
        contentContainerStyle={[styles.card, { backgroundColor: colorTheme.flatListItemBackGroundColor }]}
        renderItem={({ item: { packageName, titleName, icon, switchValue } }) => (
          <SwitchRow
            icon={icon ? { uri: icon } : imageTheme.deviceNotifyMoreIcon}
            title={titleName}
            isOn={switchValue}
            onChange={(isOn) => model._onChangeNotificationItemValue(packageName, isOn)}
          />
        )}
      />
      <CommonLoadingView show={state.loading} />
    </Page>
  );
}

MoreNotifyMessageScreenView.navigationOptions = ({ screenProps }: Input): ScreenOptions => ({
  title: screenProps.language.strings('notice_remind').toUpperCase(),
});

const styles = StyleSheet.create({
  card: { marginVertical: 16, marginHorizontal: 20, borderRadius: 20, overflow: 'hidden' },
  divider: { height: 1, marginHorizontal: 20 },
});
