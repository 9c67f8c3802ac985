/*
 * Shows a sheet with the log files as a radio group and reports the chosen one when the user
 * confirms. The outer component controls visibility, while the inner one holds a provisional
 * selection that starts from currentLogFile. Pressing a row changes only this provisional
 * selection; the caller learns of it through sureFunc. Dismissing the sheet and pressing the
 * cancel button both end in cancelFunc, which receives no file.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { BottomDoubleButton } from '../../app/widgets/BottomDoubleButton';
import { OptionRow } from '../../app/widgets/ListRow';
import { Sheet } from '../../app/widgets/Sheet';
import { Text } from '../../app/widgets/Text';
import { WINDOW_HEIGHT } from '../../platform/windowSize';
import type { LogFileEntry } from './logFiles';

/**
 * Titles must be unique within logFiles, because they serve both as row keys and to decide which
 * row is selected.
 */
interface CrashLogFileDialogProps {
  show: boolean;
  currentLogFile: LogFileEntry | undefined;
  logFiles: readonly LogFileEntry[];
  cancelFunc: () => void;
  sureFunc: (file: LogFileEntry | undefined) => void;
}

/** Lets the user select one of the app's log files. */
export function CrashLogFileDialog({ show, cancelFunc, ...fileProps }: CrashLogFileDialogProps) {
  const { strings } = useDynamicsContext().language;
  return (
    <Sheet visible={show} label={strings('upload_log_file')} onDismiss={cancelFunc} style={styles.card}>
      <LogFileList {...fileProps} cancelFunc={cancelFunc} />
    </Sheet>
  );
}

/** A separate component, so that the selection is reset each time the dialog opens. */
function LogFileList({
  currentLogFile,
  logFiles,
  cancelFunc,
  sureFunc,
}: Omit<CrashLogFileDialogProps, 'show'>) {
  const { theme, language } = useDynamicsContext();
  const { strings } = language;
  // The prop is only the initial value, so a later change to it doesn't move the selection while
  // the list is mounted. If it is undefined, no row is selected, and confirming at once passes
  // undefined to sureFunc.
  const [selectedFile, setSelectedFile] = useState(currentLogFile);
  return (
    <>
      <Text accessibilityRole="header" style={[theme.theme.textTheme.dialogTextTitle3, styles.title]}>
        {strings('upload_log_file')}
      </Text>
      <ScrollView accessibilityRole="radiogroup" style={styles.list}>
        {logFiles.map((file) => (
          <OptionRow
            key={file.title}
            title={file.title}
            isSelected={file.title === selectedFile?.title}
            onPress={() => setSelectedFile(file)}
          />
        ))}
      </ScrollView>
      <BottomDoubleButton
        cancelText={strings('dialog_reset')}
        onErrorBlock={cancelFunc}
        onSuccessBlock={() => sureFunc(selectedFile)}
      />
    </>
  );
}

/**
 * The card's height is calculated once, when the module loads: a window height of 800 gives 480.
 * The list's flex makes it fill the space left by the title and buttons and scroll within it.
 */
const styles = StyleSheet.create({
  card: { height: WINDOW_HEIGHT * 0.6 },
  title: { marginHorizontal: 24, marginBottom: 12 },
  list: { flex: 1 },
});
