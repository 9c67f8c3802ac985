import { ScrollView, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { ListRow } from '../../app/widgets/ListRow';
import { Sheet } from '../../app/widgets/Sheet';
import { Text } from '../../app/widgets/Text';
import { WINDOW_HEIGHT } from '../../platform/windowSize';

interface LogFileSheetProps {
  /** Undefined while the sheet is closed. */
  fileNames: readonly string[] | undefined;
  onSelect: (fileName: string) => void;
  onClose: () => void;
}

/** This title isn't translated, so that the support staff can describe the list to any user. */
const TITLE = 'LOG FILES';

/** Lists the app's log files. On an iPhone, the user can export one to another app. */
export function LogFileSheet({ fileNames, onSelect, onClose }: LogFileSheetProps) {
  const { textTheme } = useDynamicsContext().theme.theme;
  return (
    <Sheet visible={fileNames !== undefined} label={TITLE} onDismiss={onClose}>
      <Text accessibilityRole="header" style={[textTheme.dialogTextTitle3, styles.title]}>
        {TITLE}
      </Text>
      <ScrollView style={styles.list}>
        {fileNames?.map((fileName) => (
          <ListRow key={fileName} title={fileName} onPress={() => onSelect(fileName)} />
        ))}
      </ScrollView>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  title: { marginHorizontal: 20, marginBottom: 12 },
  list: { maxHeight: WINDOW_HEIGHT / 2 },
});
