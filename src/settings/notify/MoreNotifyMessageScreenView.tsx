/*
 * Draws one switch row for each app in the model's `msgRenderConfigs`, plus a loading view
 * controlled by `loading`. A flipped switch goes to the model with the row's package name, and its
 * new position comes back through `state` once the model has replaced that row. An app without an
 * icon URI gets the theme's generic icon.
 */
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { CardList } from '../../app/widgets/CardList';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { SwitchRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { type MoreNotifyMessageParams, MoreNotifyMessageScreen } from './MoreNotifyMessageScreen';

type Props = ScreenComponentProps<MoreNotifyMessageParams>;

export function MoreNotifyMessageScreenView({ navigation, screenProps }: Props) {
  // The model needs `navigation` because it reads the shared settings and the already known apps
  // from the params.
  const [model, state] = useScreenModel(() => new MoreNotifyMessageScreen(navigation));
  const { imageTheme } = screenProps.theme.theme;
  return (
    <Page isScrollable={false}>
      <CardList
        items={state.msgRenderConfigs}
        getKey={({ packageName }) => packageName}
        renderRow={({ packageName, titleName, icon, switchValue }) => (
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

// The screen that opens this one uses the same key, so both headers read alike.
MoreNotifyMessageScreenView.navigationOptions = ({ screenProps }: Props): ScreenOptions => ({
  title: screenProps.language.strings('notice_remind').toUpperCase(),
});
