import { Image, StyleSheet } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { FootButton } from '../../app/widgets/FootButton';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import { Field } from '../Field';
import { CrashLogFileDialog } from './CrashLogFileDialog';
import { type UploadLogParams, UploadLogScreen } from './UploadLogScreen';

export function UploadLogScreenView({ navigation, screenProps }: ScreenInput<UploadLogParams>) {
  const [model, state] = useScreenModel(() => new UploadLogScreen(navigation));
  const { strings } = screenProps.language;
  const { textTheme, imageTheme, colorTheme } = screenProps.theme.theme;
  const { currentLogFile, isLogTransportFinish: isReady } = state;
  const file = currentLogFile?.title ?? strings('upload_choose_log_file');
  return (
    <Page
      foot={
        <FootButton
          text={strings('upload_log')}
          disabled={!model.canUpload}
          onPress={() => void model.upload()}
        />
      }
    >
      <Text style={[textTheme.flatListItemSectionTitle, styles.heading]}>{strings('upload_error_desc')}</Text>
      <Field
        multiline
        autoCapitalize="none"
        autoCorrect={false}
        placeholder={strings('upload_error_desc_hint')}
        value={state.errorDesc}
        onChangeText={model.describe}
      />
      <ListCard heading={strings('upload_log_file')}>
        <ListRow
          title={isReady ? file : `${strings('loading')}...`}
          disabled={!isReady}
          right={<Image source={imageTheme.uploadLogo} style={styles.icon} />}
          onPress={model.openFiles}
        />
      </ListCard>
      <CrashLogFileDialog
        show={state.showCrashLogDialog}
        currentLogFile={currentLogFile}
        logFiles={state.logFileList}
        cancelFunc={model.resetFile}
        sureFunc={model.chooseFile}
      />
      <CommonLoadingView show={state.loading} indicatorColor={colorTheme.accentColor} />
    </Page>
  );
}

UploadLogScreenView.navigationOptions = ({ screenProps }: ScreenInput<UploadLogParams>): ScreenOptions => ({
  title: screenProps.language.strings('upload_log'),
});

const styles = StyleSheet.create({ heading: { marginHorizontal: 40 }, icon: { width: 24, height: 24 } });
