/*
 * Draws the home tab from the state of one `HomeScreen` model and hands taps and pulls back to
 * that model. The header is built outside the component, by `navigationOptions`, which can't see
 * the model. What the header needs therefore travels through the navigation params: an effect
 * copies `connectState` into them, and the add button calls the `homeAddDevice` it finds there.
 */
import { useEffect } from 'react';
import { Image, StatusBar, StyleSheet, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { useScreenModel } from '../app/context/useScreenModel';
import { HeaderButton } from '../app/navigation/ScreenHeader';
import type { ScreenComponentProps, ScreenOptions } from '../app/navigation/types';
import { PullToRefresh } from '../app/widgets/PullToRefresh';
import { ForgetPairingDialog } from '../binding/ForgetPairingDialog';
import { WatchSearchSheet } from '../binding/search/WatchSearchSheet';
import type { TranslationKey } from '../i18n/registers';
import { HomeMainView } from './cards/HomeMainView';
import { ProfileGuideView } from './guide/ProfileGuideView';
import { HomeScreen } from './HomeScreen';
import type { HomeParams } from './HomeScreenBase';

/** Titles of the header by `ConnectState`. */
const connectStateTitleKeys: readonly TranslationKey[] = ['not_connected', 'has_connected', 'connecting'];

export function HomeScreenView({ navigation, screenProps }: ScreenComponentProps<HomeParams>) {
  const { language, theme } = screenProps;
  const { languageId } = language;
  const [homeScreen, state] = useScreenModel(() => new HomeScreen(navigation, languageId));
  // The constructor gets the language just once, so a later change has to be written to the
  // existing model. Creating a new model instead would lose the loaded cards.
  useEffect(() => {
    homeScreen.languageId = languageId;
  }, [homeScreen, languageId]);
  // An effect sets the header's title, because effects wait while the app is in the background.
  const { connectState } = state;
  // An unknown state isn't passed on, so it can't replace one that the params already hold.
  useEffect(() => {
    if (connectState !== undefined) navigation.setParams({ connectState });
  }, [navigation, connectState]);

  // `refresh` and `_onHomeClick` are handed over as bare functions, so they must keep their `this`
  // without the model in the call. The search sheet, the dialog and the guide stand beside the
  // scrolling content, not in it, so they don't move with the cards.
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
        onRefresh={homeScreen.refresh}
      >
        <HomeMainView
          pid={state.pid}
          loadingCardData={state.loadingCardData}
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
          onHomeClick={homeScreen._onHomeClick}
        />
      </PullToRefresh>
      <WatchSearchSheet search={homeScreen.watchSearch} />
      <ForgetPairingDialog
        show={state.showUnbindTip}
        onClose={() => homeScreen.setState({ showUnbindTip: false })}
      />
      <ProfileGuideView
        guide={homeScreen.profileGuide}
        isNewAccount={state.isNewAccount}
        firstTimeViewPage={state.firstTimeViewPage}
        isSavingProfile={state.isSavingProfile}
      />
    </SafeAreaView>
  );
}

// Runs with the params alone, before or after the model has set them. The title is compared with
// undefined because 0 is a real state: 0 gives `not_connected`, 2 gives `connecting`, and a number
// beyond the list falls back to `not_connected`. The add button looks up its action when it is
// pressed, so a press before `homeAddDevice` is set does nothing.
HomeScreenView.navigationOptions = ({
  navigation,
  screenProps,
}: ScreenComponentProps<HomeParams>): ScreenOptions => {
  const { strings } = screenProps.language;
  const { imageTheme, colorTheme } = screenProps.theme.theme;
  const { connectState } = navigation.params;
  return {
    // Show no title until the state is known.
    title: connectState === undefined ? '' : strings(connectStateTitleKeys[connectState] ?? 'not_connected'),
    backgroundColor: colorTheme.backGroundColor,
    left: <Image source={imageTheme.navLogoIcon} style={styles.logo} />,
    right: (
      <View style={styles.addButton}>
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
  addButton: { marginRight: 7 },
  logo: { width: 24, height: 24, marginLeft: 24 },
});
