/*
 * Renders the state of OtaScreen and passes taps back to it, without any update logic of its own.
 * What appears depends on two values: `newFirmware` decides between the firmware cards, the
 * "latest version" text and neither, and `phase` selects the footer. A failed check adds a retry
 * view, and the quit dialog lies over everything else.
 */
import { Image, StyleSheet, View } from 'react-native';
import { useScreenModel } from '../../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../../app/navigation/types';
import { CommonDialog } from '../../../app/widgets/CommonDialog';
import { CommonLoadingView } from '../../../app/widgets/CommonLoadingView';
import { EmptyList } from '../../../app/widgets/EmptyList';
import { Footer, FooterButton } from '../../../app/widgets/FooterButton';
import { Page } from '../../../app/widgets/Page';
import { Text } from '../../../app/widgets/Text';
import { TransferProgressBar } from '../../../app/widgets/TransferProgressBar';
import { FirmwareCards } from './FirmwareCards';
import { OtaScreen } from './OtaScreen';
import type { FirmwareUpdateParams } from './openUpdateScreen';

export function OtaScreenView({ navigation, screenProps }: ScreenComponentProps<FirmwareUpdateParams>) {
  const { language, theme } = screenProps;
  const { strings } = language;
  const { imageTheme, textTheme } = theme.theme;
  // The model is created by a factory, so the hook decides when to construct it rather than each
  // render doing so.
  const [model, state] = useScreenModel(() => new OtaScreen(navigation));
  const { newFirmware, phase, transferState } = state;

  // One footer for each phase. The download has none because the loading view below already shows
  // that it's running.
  const footers = {
    idle: (
      <FooterButton
        text={strings('start_update')}
        icon={imageTheme.otaUpdateIcon}
        onPress={() => void model.startUpdate()}
      />
    ),
    downloading: null,
    updating: (
      <Footer>
        <TransferProgressBar progress={transferState.progress} />
      </Footer>
    ),
    updated: <FooterButton text={strings('finish_update')} onPress={model._editBack} />,
  };
  // Without new firmware there is no footer at all, so the start button can't appear before the
  // check has found something.
  return (
    <Page footer={newFirmware && footers[phase]}>
      <View style={styles.watch}>
        <Image source={imageTheme.aboutLogo} resizeMode="contain" style={styles.logo} />
        <Text style={textTheme.otaVersionTitle}>{state.swVersion}</Text>
      </View>
      {newFirmware === null && (
        <Text style={[textTheme.textTitle10, styles.latestVersion]}>{strings('islatest_version')}</Text>
      )}
      {state.hasCheckFailed && (
        <EmptyList
          image={imageTheme.flatListSearchEmptyIcon}
          title={strings('network_error')}
          onRetry={() => void model.checkForUpdate()}
        />
      )}
      {newFirmware && <FirmwareCards firmware={newFirmware} />}
      <CommonLoadingView
        show={phase === 'downloading' || transferState.phase === 'negotiating'}
        loadindText={strings(phase === 'downloading' ? 'downloadOtaFile' : 'please_wait')}
        textColor={textTheme.loadingTitle.color}
      />
      <CommonDialog
        show={state.isQuitDialogOpen}
        content={strings('otaWarning')}
        leftTitle={strings('no')}
        leftButFunc={model.closeQuitDialog}
        rightTitle={strings('yes')}
        rightButFunc={model.quitUpdate}
      />
    </Page>
  );
}

// A swipe back would bypass `_editBack` and with it the question whether to quit, so the gesture
// is off.
OtaScreenView.navigationOptions = ({
  screenProps,
}: ScreenComponentProps<FirmwareUpdateParams>): ScreenOptions => ({
  title: screenProps.language.strings('device_update'),
  gestureEnabled: false,
});

const styles = StyleSheet.create({
  watch: { alignItems: 'center', gap: 12, paddingVertical: 24 },
  logo: { width: 96, height: 96 },
  latestVersion: { textAlign: 'center' },
});
