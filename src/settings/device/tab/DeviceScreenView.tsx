import { useEffect, useRef } from 'react';
import { type ScrollView, StatusBar, StyleSheet, View } from 'react-native';
import { useScreenModel } from '../../../app/context/useScreenModel';
import { HeaderButton } from '../../../app/navigation/ScreenHeader';
import type { ScreenInput, ScreenOptions } from '../../../app/navigation/types';
import { spaceBelowTab } from '../../../app/theme/measures';
import { CommonDialog } from '../../../app/widgets/CommonDialog';
import { CommonLoadingView } from '../../../app/widgets/CommonLoadingView';
import { PullToRefresh } from '../../../app/widgets/PullToRefresh';
import { ForgetPairingDialog } from '../../../binding/ForgetPairingDialog';
import { WatchSearchSheet } from '../../../binding/search/WatchSearchSheet';
import { onBackKey } from '../../../platform/backKey';
import { phone } from '../../../platform/phone';
import type { DeviceTabParams } from './DeviceCore';
import { DeviceScreen } from './DeviceScreen';
import { FaceStripView } from './FaceStripView';
import { NoWatch } from './NoWatch';
import { SettingCards } from './SettingCards';
import { UnbindButton } from './UnbindButton';
import { WatchCard } from './WatchCard';
import { WatchSheet } from './WatchSheet';

export function DeviceScreenView({ navigation, screenProps }: ScreenInput<DeviceTabParams>) {
  const { language, theme } = screenProps;
  const { strings } = language;
  const { colorTheme, statusBarTheme } = theme.theme;
  const page = useRef<ScrollView>(null);
  const [model, state] = useScreenModel(
    () => new DeviceScreen(navigation, () => page.current?.scrollTo({ y: 0, animated: true })),
  );
  const { currentItem, dialog, askedAbout } = state;
  const close = () => model.setState({ dialog: undefined });

  const isResetAsked = dialog === 'reset';
  useEffect(() => {
    if (!isResetAsked) return;
    // Newer than the dialog's own, so that the key also leaves the app.
    const backKey = onBackKey(model.handleBackButtonPressAndroid);
    return () => backKey.remove();
  }, [isResetAsked, model]);

  return (
    <View style={[styles.page, { backgroundColor: colorTheme.backGroundColor }]}>
      <StatusBar translucent backgroundColor="transparent" barStyle={statusBarTheme} />
      {!currentItem && <NoWatch onAdd={() => void model.search.show()} />}
      {currentItem && (
        <PullToRefresh
          ref={page}
          isRefreshing={false}
          onRefresh={model.refresh}
          spinnerColor={colorTheme.accentColor}
          title={strings('data_loading')}
          showsVerticalScrollIndicator={false}
          contentContainerStyle={styles.content}
        >
          <WatchCard
            watch={currentItem}
            state={state}
            onPress={() => void model.reconnecting._onClickTopWatchView()}
            onSwitch={state.listData.length > 1 ? () => model.setState({ dialog: 'watches' }) : undefined}
          />
          {currentItem.isConnect && (
            <FaceStripView
              key={[currentItem.mac, language.languageId, theme.themeId].join()}
              watch={currentItem}
              pulls={state.pulls}
              onOpenAll={model.openFaces}
            />
          )}
          <SettingCards
            watch={currentItem}
            hasNewFirmware={state.newVersionFlag}
            onPress={model.settings._onItemClickPress}
          />
          <UnbindButton onPress={() => model.ask('unbind')} />
        </PullToRefresh>
      )}
      <CommonDialog
        show={dialog === 'unbind'}
        title={askedAbout?.title}
        content={strings('isUnbind_device')}
        leftTitle={strings('yes')}
        leftButFunc={model.unbinding.confirm}
        rightTitle={strings('no')}
        rightButFunc={close}
        isRightCancel
      />
      <CommonDialog
        show={isResetAsked}
        title={askedAbout?.title}
        content={strings('recover_set_tips')}
        leftTitle={strings('yes')}
        leftButFunc={() => void model.settings.reset()}
        rightTitle={strings('no')}
        rightButFunc={close}
        isRightCancel
      />
      <WatchSheet
        visible={dialog === 'watches'}
        watches={state.listData}
        shown={model.connectMac}
        onChoose={(watch) => model.watches._switchDevice(watch)}
        onClose={close}
      />
      <ForgetPairingDialog show={dialog === 'forgetPairing'} onClose={close} />
      <WatchSearchSheet search={model.search} />
      <CommonLoadingView
        show={state.loading || state.isUnbinding}
        indicatorColor={colorTheme.accentColor}
        mustFinish
      />
    </View>
  );
}

DeviceScreenView.navigationOptions = ({
  navigation,
  screenProps,
}: ScreenInput<DeviceTabParams>): ScreenOptions => {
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

const styles = StyleSheet.create({
  page: { flex: 1 },
  // The tab bar floats over the end.
  content: { paddingTop: 12, paddingBottom: spaceBelowTab(phone), gap: 16 },
});
