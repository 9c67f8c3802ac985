import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { ServicePage } from './ServicePage';
import { StravaAuthorScreen } from './StravaAuthorScreen';

export function StravaAuthorScreenView({ screenProps }: ScreenInput) {
  const [model, { stravaAuth, isBusy }] = useScreenModel(() => new StravaAuthorScreen());
  const { strings } = screenProps.language;
  return (
    <ServicePage
      picture={screenProps.theme.theme.imageTheme.mineStravaIcon}
      text={strings('sync_with_data_strava')}
      buttonText={strings(stravaAuth ? 'revoke_strava' : 'sync_strava')}
      disabled={isBusy}
      onPress={() => void model.change()}
    />
  );
}

StravaAuthorScreenView.navigationOptions = ({ screenProps }: ScreenInput): ScreenOptions => ({
  title: screenProps.language.strings('strava_app').toUpperCase(),
});
