import { useEffect } from 'react';
import { Image, StatusBar, StyleSheet, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { useScreenModel } from '../app/context/useScreenModel';
import { HeaderButton } from '../app/navigation/ScreenHeader';
import type { ScreenInput, ScreenOptions } from '../app/navigation/types';
import { PullToRefresh } from '../app/widgets/PullToRefresh';
import { ForgetPairingDialog } from '../binding/ForgetPairingDialog';
import { WatchSearchSheet } from '../binding/search/WatchSearchSheet';
import type { TranslationKey } from '../i18n/registers';
import { HomeMainView } from './cards/HomeMainView';
import { ProfileGuideView } from './guide/ProfileGuideView';
import type { HomeParams } from './HomeCore';
import { HomeScreen } from './HomeScreen';

/** By the state of the connection. */
const connectionTitles: readonly TranslationKey[] = ['not_connected', 'has_connected', 'connecting'];

export function HomeScreenView({ navigation, screenProps }: ScreenInput<HomeParams>) {
  const { language, theme } = screenProps;
  const { languageId } = language;
  const [model, state] = useScreenModel(() => new HomeScreen(navigation, languageId));
  useEffect(() => {
    model.languageId = languageId;
  }, [model, languageId]);

  return (
    <SafeAreaView
      edges={['left', 'right']}
      style={[styles.page, { backgroundColor: theme.theme.colorTheme.backGroundColor }]}
    >
      <StatusBar translucent backgroundColor="transparent" barStyle={theme.theme.statusBarTheme} />
      <PullToRefresh
        nestedScrollEnabled
        showsVerticalScrollIndicator={false}
        isRefreshing={state.isRefreshing}
        onRefresh={model.refresh}
      >
        <HomeMainView
          pid={state.pid}
          awaited={state.awaited}
          todayCurrentValue={state.todayCurrentValue}
          todayTargetValue={state.todayTargetValue}
          sportHistoryData={state.exerciseHistoryData}
          trainingLoad={state.trainingLoad}
          bloodOxyData={state.lastBloodOxygenData}
          stressData={state.lastStressData}
          heartRateData={state.lastTimeHeartRateData}
          heartRateIlluDetail={state.heartRateIllustrationDetail}
          sleepData={state.sleepQualityData}
          sleepIlluDetail={state.sleepIllustartionDetail}
          vitalityScoreData={state.lastVitalityScoreData}
          cycleData={state.cycleData}
          otaNewVersion={state.otaNewVersion}
          otaNewDescription={state.otaNewDescription}
          updateAnimated={state.updateAnimateState}
          onHomeClick={model._onHomeClick}
        />
      </PullToRefresh>
      <WatchSearchSheet search={model.search} />
      <ForgetPairingDialog
        show={state.showUnbindTip}
        onClose={() => model.setState({ showUnbindTip: false })}
      />
      <ProfileGuideView
        guide={model.guide}
        isNewAccount={state.isNewAccount}
        firstTimeViewPage={state.firstTimeViewPage}
        isProfileSent={state.isProfileSent}
      />
    </SafeAreaView>
  );
}

HomeScreenView.navigationOptions = ({ navigation, screenProps }: ScreenInput<HomeParams>): ScreenOptions => {
  const { strings } = screenProps.language;
  const { imageTheme, colorTheme } = screenProps.theme.theme;
  const { connectState } = navigation.params;
  return {
    // Nothing is said before it is known.
    title: connectState === undefined ? '' : strings(connectionTitles[connectState] ?? 'not_connected'),
    backgroundColor: colorTheme.backGroundColor,
    left: <Image source={imageTheme.navLogoIcon} style={styles.logo} />,
    right: (
      <View style={styles.add}>
        <HeaderButton
          image={imageTheme.navAddIcon}
          label={strings('add_device')}
          onPress={() => navigation.getParam('homeAddDevice', () => {})()}
        />
      </View>
    ),
  };
};

const styles = StyleSheet.create({
  page: { flex: 1, width: '100%' },
  add: { marginRight: 7 },
  logo: { width: 24, height: 24, marginLeft: 24 },
});
