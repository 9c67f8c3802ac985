import { ScrollView, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { ListRow } from '../../app/widgets/ListRow';
import { Sheet } from '../../app/widgets/Sheet';
import { height } from '../../platform/windowSize';

interface LogFileSheetProps {
  /** None while the sheet is closed. */
  files: readonly string[] | undefined;
  onChoose: (name: string) => void;
  onClose: () => void;
}

/** The app's logs, one of which an iPhone can hand to another app. */
export function LogFileSheet({ files, onChoose, onClose }: LogFileSheetProps) {
  const { strings } = useDynamicsContext().language;
  return (
    <Sheet visible={files !== undefined} label={strings('upload_log_file')} onDismiss={onClose}>
      <ScrollView style={styles.list}>
        {files?.map((name) => (
          <ListRow key={name} title={name} onPress={() => onChoose(name)} />
        ))}
      </ScrollView>
    </Sheet>
  );
}

const styles = StyleSheet.create({ list: { maxHeight: height / 2 } });
