import { Image, StyleSheet, View } from 'react-native';
import { useScreenModel } from '../../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../../app/navigation/types';
import { CommonDialog } from '../../../app/widgets/CommonDialog';
import { CommonLoadingView } from '../../../app/widgets/CommonLoadingView';
import { EmptyList } from '../../../app/widgets/EmptyList';
import { FootButton, FootPlace } from '../../../app/widgets/FootButton';
import { Page } from '../../../app/widgets/Page';
import { Text } from '../../../app/widgets/Text';
import { TransferBar } from '../../../app/widgets/TransferBar';
import { FirmwareCards } from './FirmwareCards';
import { OtaScreen } from './OtaScreen';
import type { FirmwareUpdate } from './openFirmwareUpdate';

export function OtaScreenView({ navigation, screenProps }: ScreenInput<FirmwareUpdate>) {
  const { language, theme } = screenProps;
  const { strings } = language;
  const { colorTheme, imageTheme, textTheme } = theme.theme;
  const [model, state] = useScreenModel(() => new OtaScreen(navigation));
  const { firmware, phase, transfer } = state;

  const feet = {
    idle: (
      <FootButton
        text={strings('start_update')}
        icon={imageTheme.otaUpdateIcon}
        onPress={() => void model.start()}
      />
    ),
    downloading: null,
    updating: (
      <FootPlace>
        <TransferBar progress={transfer.progress} />
      </FootPlace>
    ),
    updated: <FootButton text={strings('finish_update')} onPress={model._editBack} />,
  };
  return (
    <Page foot={firmware && feet[phase]}>
      <View style={styles.watch}>
        <Image source={imageTheme.aboutLogo} resizeMode="contain" style={styles.logo} />
        <Text style={textTheme.otaVersionTitle}>{state.swVersion}</Text>
      </View>
      {firmware === null && (
        <Text style={[textTheme.textTitle10, styles.newest]}>{strings('islatest_version')}</Text>
      )}
      {state.isCheckFailed && (
        <EmptyList
          picture={imageTheme.flatListSearchEmptyIcon}
          title={strings('network_error')}
          onRetry={() => void model.check()}
        />
      )}
      {firmware && <FirmwareCards firmware={firmware} />}
      <CommonLoadingView
        show={phase === 'downloading' || transfer.phase === 'negotiating'}
        loadindText={strings(phase === 'downloading' ? 'downloadOtaFile' : 'please_wait')}
        indicatorColor={colorTheme.accentColor}
        textColor={textTheme.loadingTitle.color}
      />
      <CommonDialog
        show={state.isQuitAsked}
        content={strings('otaWarning')}
        leftTitle={strings('no')}
        leftButFunc={model.stay}
        rightTitle={strings('yes')}
        rightButFunc={model.quit}
      />
    </Page>
  );
}

OtaScreenView.navigationOptions = ({ screenProps }: ScreenInput<FirmwareUpdate>): ScreenOptions => ({
  title: screenProps.language.strings('device_update'),
  gestureEnabled: false,
});

const styles = StyleSheet.create({
  watch: { alignItems: 'center', gap: 12, paddingVertical: 24 },
  logo: { width: 96, height: 96 },
  newest: { textAlign: 'center' },
});
