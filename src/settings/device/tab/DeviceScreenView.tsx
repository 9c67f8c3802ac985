/*
 * Draws the device tab from the model's state and turns taps into calls on the model. The page has
 * three exclusive forms: a spinner, an invitation to add a watch, or the cards of the shown watch.
 * The single `dialog` value picks which of the four dialogs tied to it is open, so these can't
 * overlap. The search sheet and the blocking progress view follow the model separately. The header
 * comes from `navigationOptions`, which has no access to the model.
 */
import { useEffect, useRef } from 'react';
import { ActivityIndicator, type ScrollView, StatusBar, StyleSheet, View } from 'react-native';
import { useScreenModel } from '../../../app/context/useScreenModel';
import { HeaderButton } from '../../../app/navigation/ScreenHeader';
import type { ScreenComponentProps, ScreenOptions } from '../../../app/navigation/types';
import { getTabBottomPadding } from '../../../app/theme/layoutSizes';
import { CommonDialog } from '../../../app/widgets/CommonDialog';
import { CommonLoadingView } from '../../../app/widgets/CommonLoadingView';
import { PullToRefresh } from '../../../app/widgets/PullToRefresh';
import { ForgetPairingDialog } from '../../../binding/ForgetPairingDialog';
import { WatchSearchSheet } from '../../../binding/search/WatchSearchSheet';
import { onBackKey } from '../../../platform/backKey';
import { phone } from '../../../platform/phone';
import { AddFirstWatch } from './AddFirstWatch';
import { DeviceScreen } from './DeviceScreen';
import type { DeviceTabParams } from './DeviceScreenBase';
import { RemoveWatchButton } from './RemoveWatchButton';
import { SettingCards } from './SettingCards';
import { WatchCard } from './WatchCard';
import { WatchFaceStripView } from './WatchFaceStripView';
import { WatchSheet } from './WatchSheet';

export function DeviceScreenView({ navigation, screenProps }: ScreenComponentProps<DeviceTabParams>) {
  const { language, theme } = screenProps;
  const { strings } = language;
  const { colorTheme, statusBarTheme } = theme.theme;
  const scrollViewRef = useRef<ScrollView>(null);
  // The model exists before the scroll view does, so it gets a function that reads the ref only
  // when called. While no watch is shown the ref is empty, and the call does nothing.
  const [model, state] = useScreenModel(
    () => new DeviceScreen(navigation, () => scrollViewRef.current?.scrollTo({ y: 0, animated: true })),
  );
  const { currentItem, dialog, dialogWatch } = state;
  // True only before a list has been loaded. When an empty account is reloaded, `loading` and
  // `isListLoaded` are both true, so this is false and the invitation stays in place instead of
  // giving way to the spinner.
  const isFirstListLoading = state.loading && !state.isListLoaded;
  // Leaves `dialogWatch` untouched, so a dialog keeps its title while it closes.
  const closeDialog = () => model.setState({ dialog: undefined });

  const isResetDialogOpen = dialog === 'reset';
  // React runs the effects of children before those of their parent, so a handler added here comes
  // later than one that the dialog adds in its own effect. React Native asks the newest handler
  // first. Depending on the boolean and not on `dialog` avoids adding the handler again when other
  // dialogs change.
  useEffect(() => {
    if (!isResetDialogOpen) return;
    // Add this handler after the dialog's own, so that the back key also minimizes the app.
    const backKeySubscription = onBackKey(model.handleBackButtonPressAndroid);
    // Takes away only this extra handler. The one that the model added on mounting stays in place.
    return () => backKeySubscription.remove();
  }, [isResetDialogOpen, model]);

  // The key of the face strip joins the MAC address, language and theme, so a change in any of
  // them discards the strip and builds a new one. Switching is offered only from two watches on.
  // The remove and reset dialogs take their title from `dialogWatch`, which was fixed when they
  // were opened, and not from the watch shown now. Their "yes" buttons don't close them here: that
  // is left to the model.
  return (
    <View style={[styles.page, { backgroundColor: colorTheme.backGroundColor }]}>
      <StatusBar translucent backgroundColor="transparent" barStyle={statusBarTheme} />
      {!currentItem && isFirstListLoading && (
        <ActivityIndicator
          accessibilityLabel={strings('data_loading')}
          size={50}
          color={colorTheme.accentColor}
          style={styles.spinner}
        />
      )}
      {!currentItem && !isFirstListLoading && <AddFirstWatch onAdd={() => void model.search.openSheet()} />}
      {currentItem && (
        <PullToRefresh
          ref={scrollViewRef}
          isRefreshing={state.loading}
          onRefresh={model.refresh}
          spinnerColor={colorTheme.accentColor}
          title={strings('data_loading')}
          showsVerticalScrollIndicator={false}
          contentContainerStyle={styles.content}
        >
          <WatchCard
            watch={currentItem}
            state={state}
            onPress={() => void model.connector._onClickTopWatchView()}
            onSwitchWatch={
              state.listData.length > 1 ? () => model.setState({ dialog: 'watches' }) : undefined
            }
          />
          {currentItem.isConnect && (
            <WatchFaceStripView
              key={[currentItem.mac, language.languageId, theme.themeId].join()}
              watch={currentItem}
              refreshCount={state.refreshCount}
              onOpenAllFaces={model.openWatchFaces}
            />
          )}
          <SettingCards
            watch={currentItem}
            hasNewFirmware={state.newVersionFlag}
            onPress={model.settings._onItemClickPress}
          />
          <RemoveWatchButton onPress={() => model.openDialog('remove')} />
        </PullToRefresh>
      )}
      <CommonDialog
        show={dialog === 'remove'}
        title={dialogWatch?.title}
        content={strings('isUnbind_device')}
        leftTitle={strings('yes')}
        leftButFunc={model.removal.removeWatch}
        rightTitle={strings('no')}
        rightButFunc={closeDialog}
        isRightCancel
      />
      <CommonDialog
        show={isResetDialogOpen}
        title={dialogWatch?.title}
        content={strings('recover_set_tips')}
        leftTitle={strings('yes')}
        leftButFunc={() => void model.settings.resetWatch()}
        rightTitle={strings('no')}
        rightButFunc={closeDialog}
        isRightCancel
      />
      <WatchSheet
        visible={dialog === 'watches'}
        watches={state.listData}
        shownMac={model.connectMac}
        onSelect={(watch) => model.watches._switchDevice(watch)}
        onClose={closeDialog}
      />
      <ForgetPairingDialog show={dialog === 'forgetPairing'} onClose={closeDialog} />
      <WatchSearchSheet search={model.search} />
      <CommonLoadingView show={state.isRemovingWatch} mustFinish />
    </View>
  );
}

// Called with only the navigation and the screen props. The button therefore looks up `addDevice`
// at the moment of the press, and the empty default makes a press harmless until the model has set
// the parameter on mounting.
DeviceScreenView.navigationOptions = ({
  navigation,
  screenProps,
}: ScreenComponentProps<DeviceTabParams>): ScreenOptions => {
  const { language, theme } = screenProps;
  const { colorTheme, imageTheme } = theme.theme;
  return {
    title: language.strings('device'),
    backgroundColor: colorTheme.backGroundColor,
    left: null,
    right: (
      <HeaderButton
        image={imageTheme.navAddIcon}
        label={language.strings('add_device')}
        onPress={() => navigation.getParam('addDevice', () => {})()}
      />
    ),
  };
};

/**
 * Evaluated once, when the module loads, so the bottom padding is fixed from then on. The spinner
 * uses the same value as a margin, which centres it in the space above the tab bar.
 */
const styles = StyleSheet.create({
  page: { flex: 1 },
  spinner: { flex: 1, marginBottom: getTabBottomPadding(phone) },
  // The tab bar floats above the end of the content.
  content: { paddingTop: 12, paddingBottom: getTabBottomPadding(phone), gap: 16 },
});
