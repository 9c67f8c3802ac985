import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { phone } from '../../platform/phone';

declare module '../../app/navigation/types' {
  interface Routes {
    syncWithThirdPartyScreen: object;
  }
}

/** Lists the services that can receive the user's data. */
export function SyncWithThirdPartyScreenView({ navigation, screenProps }: ScreenComponentProps) {
  const { strings } = screenProps.language;
  const { mineAppleHealthIcon, mineStravaIcon } = screenProps.theme.theme.imageTheme;
  return (
    <Page>
      <ListCard>
        {phone.os === 'ios' && (
          <ListRow
            title={strings('sync_apple_health')}
            icon={mineAppleHealthIcon}
            onPress={() => navigation.navigate('healthConnect')}
          />
        )}
        <ListRow
          title={strings('strava_app')}
          icon={mineStravaIcon}
          onPress={() => navigation.navigate('stravaAuthorScreen')}
        />
      </ListCard>
    </Page>
  );
}

SyncWithThirdPartyScreenView.navigationOptions = ({ screenProps }: ScreenComponentProps): ScreenOptions => ({
  title: screenProps.language.strings('sync_with_third_party'),
});
