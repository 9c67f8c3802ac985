import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { StravaAuthorScreen } from './StravaAuthorScreen';
import { SyncScreenLayout } from './SyncScreenLayout';

export function StravaAuthorScreenView({ screenProps }: ScreenComponentProps) {
  const [model, { stravaAuth, isBusy }] = useScreenModel(() => new StravaAuthorScreen());
  const { strings } = screenProps.language;
  return (
    <SyncScreenLayout
      image={screenProps.theme.theme.imageTheme.mineStravaIcon}
      text={strings('sync_with_data_strava')}
      buttonText={strings(stravaAuth ? 'revoke_strava' : 'sync_strava')}
      disabled={isBusy}
      onPress={() => void model.toggleConnection()}
    />
  );
}

StravaAuthorScreenView.navigationOptions = ({ screenProps }: ScreenComponentProps): ScreenOptions => ({
  title: screenProps.language.strings('strava_app').toUpperCase(),
});
