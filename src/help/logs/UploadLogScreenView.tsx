/*
 * Draws the form for sending log files: a description field, a row that opens the file dialog, and
 * a footer button that starts the upload. The view keeps no state of its own. Input goes to the
 * handlers of `UploadLogScreen`, which change the model's state, and the form is drawn from that
 * state. The button depends on `canUpload`, so it needs both a chosen file and a description.
 */
import { Image, StyleSheet } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { FooterButton } from '../../app/widgets/FooterButton';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import { FormField } from '../FormField';
import { CrashLogFileDialog } from './CrashLogFileDialog';
import { type UploadLogParams, UploadLogScreen } from './UploadLogScreen';

export function UploadLogScreenView({ navigation, screenProps }: ScreenComponentProps<UploadLogParams>) {
  const [model, state] = useScreenModel(() => new UploadLogScreen(navigation));
  const { strings } = screenProps.language;
  const { textTheme, imageTheme } = screenProps.theme.theme;
  // True once the watch has sent its files, has turned out not to be connected, or hasn't answered
  // for 30 seconds. Until then, the row shows the loading text and is disabled.
  const { currentLogFile, isLogTransportFinish: canSelectFile } = state;
  // The model clears the chosen file as soon as its archive has been made. The row then shows the
  // prompt again, even if the upload fails.
  const fileTitle = currentLogFile?.title ?? strings('upload_choose_log_file');
  return (
    <Page
      footer={
        <FooterButton
          text={strings('upload_log')}
          disabled={!model.canUpload}
          onPress={() => void model.uploadLog()}
        />
      }
    >
      <Text style={[textTheme.flatListItemSectionTitle, styles.heading]}>{strings('upload_error_desc')}</Text>
      <FormField
        multiline
        autoCapitalize="none"
        autoCorrect={false}
        placeholder={strings('upload_error_desc_hint')}
        value={state.errorDesc}
        onChangeText={model.setDescription}
      />
      <ListCard heading={strings('upload_log_file')}>
        <ListRow
          title={canSelectFile ? fileTitle : `${strings('loading')}...`}
          disabled={!canSelectFile}
          rightElement={<Image source={imageTheme.uploadLogo} style={styles.icon} />}
          onPress={model.openFileDialog}
        />
      </ListCard>
      <CrashLogFileDialog
        show={state.showCrashLogDialog}
        currentLogFile={currentLogFile}
        logFiles={state.logFileList}
        cancelFunc={model.resetFile}
        sureFunc={model.selectFile}
      />
      <CommonLoadingView show={state.loading} />
    </Page>
  );
}

UploadLogScreenView.navigationOptions = ({
  screenProps,
}: ScreenComponentProps<UploadLogParams>): ScreenOptions => ({
  title: screenProps.language.strings('upload_log'),
});

const styles = StyleSheet.create({ heading: { marginHorizontal: 40 }, icon: { width: 24, height: 24 } });
