/*
 * Shows the replaceable watch faces as a group of radio buttons in a sheet, with buttons to
 * confirm or cancel below. The selection belongs to the parent: a press on a row reports the
 * face's ID through onSelect, and the mark moves when the parent passes that ID back as
 * selectedId. Confirming passes no ID, so the parent uses the selection it already holds.
 */
import { Image, Pressable, ScrollView, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { BottomDoubleButton } from '../../app/widgets/BottomDoubleButton';
import { Sheet } from '../../app/widgets/Sheet';
import { Text } from '../../app/widgets/Text';
import { WINDOW_HEIGHT } from '../../platform/windowSize';
import type { DialItem } from '../faces/DialItem';
import { getTileSize } from '../faces/getTileSize';
import { WatchFaceImage } from '../faces/WatchFaceImage';

interface ReplaceFaceSheetProps {
  visible: boolean;
  faces: DialItem[];
  pid: string;
  /**
   * Compared with the ID of each face. If none is equal, no row is marked.
   */
  selectedId: string;
  onSelect: (id: string) => void;
  onReplace: () => void;
  /**
   * Runs both when the sheet is dismissed and when the cancel button is pressed, so the parent
   * handles the two alike.
   */
  onCancel: () => void;
}

/** Lets the user select the watch face to replace if the watch is full. */
export function ReplaceFaceSheet(props: ReplaceFaceSheetProps) {
  const { visible, faces, pid, selectedId, onSelect, onReplace, onCancel } = props;
  const { theme, language } = useDynamicsContext();
  const { textTheme } = theme.theme;
  const { strings } = language;
  // The buttons are outside the ScrollView, so they don't scroll away with a long list of faces.
  return (
    <Sheet
      visible={visible}
      label={strings('replace_watch_face_title')}
      onDismiss={onCancel}
      style={styles.sheet}
    >
      <Text style={[textTheme.textTitle15, styles.title]}>{strings('replace_watch_face_title')}</Text>
      <Text style={[textTheme.describeSubTitle, styles.text]}>{strings('replace_watch_face_content')}</Text>
      <ScrollView accessibilityRole="radiogroup" style={styles.list}>
        {faces.map((face) => (
          <ReplaceFaceRow
            key={face.id}
            {...{ face, pid }}
            isSelected={face.id === selectedId}
            onPress={() => onSelect(face.id)}
          />
        ))}
      </ScrollView>
      <BottomDoubleButton
        confirmText={strings('replace')}
        onErrorBlock={onCancel}
        onSuccessBlock={onReplace}
      />
    </Sheet>
  );
}

interface ReplaceFaceRowProps {
  face: DialItem;
  pid: string;
  isSelected: boolean;
  onPress: () => void;
}

/**
 * The row draws its mark from isSelected and also exposes it as aria-checked, since a screen
 * reader can't tell the two icons apart.
 */
function ReplaceFaceRow({ face, pid, isSelected, onPress }: ReplaceFaceRowProps) {
  const { imageTheme, textTheme } = useDynamicsContext().theme.theme;
  const { flatListItemSelectedRoundIcon: selectedIcon, flatListItemUnSelectedRoundIcon: unselectedIcon } =
    imageTheme;
  return (
    <Pressable accessibilityRole="radio" aria-checked={isSelected} onPress={onPress} style={styles.row}>
      <WatchFaceImage icon={face.icon} pid={pid} {...getTileSize(pid)} />
      <Text style={[textTheme.flatListItemTitle, styles.name]}>{face.dialName}</Text>
      <Image source={isSelected ? selectedIcon : unselectedIcon} style={styles.selectionIcon} />
    </Pressable>
  );
}

/**
 * The sheet takes at most 85% of the window, for example 680 of 800, and a longer list scrolls.
 * The name takes the width left over in its row, which puts the selection icons in one column at
 * the right edge.
 */
const styles = StyleSheet.create({
  sheet: { maxHeight: 0.85 * WINDOW_HEIGHT },
  title: { textAlign: 'center', textTransform: 'uppercase', marginHorizontal: 24 },
  text: { textAlign: 'center', marginHorizontal: 24, marginTop: 12 },
  list: { marginVertical: 16 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 16, paddingVertical: 8, paddingHorizontal: 24 },
  name: { flex: 1 },
  selectionIcon: { width: 20, height: 20 },
});
