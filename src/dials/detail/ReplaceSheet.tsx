/*
 * Asks in a sheet which watch face should make room, and leaves the answer with the parent. A row
 * sends its ID up through onChoose, the parent returns it as chosenId, and that comparison decides
 * which row is marked. The confirm button calls onReplace without arguments, so the choice must
 * have reached the parent before.
 */
import { Image, Pressable, ScrollView, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { BottomDoubleButton } from '../../app/widgets/BottomDoubleButton';
import { Sheet } from '../../app/widgets/Sheet';
import { Text } from '../../app/widgets/Text';
import { height } from '../../platform/windowSize';
import type { DialItem } from '../faces/DialItem';
import { FacePicture } from '../faces/FacePicture';
import { gridTile } from '../faces/gridTile';

interface ReplaceSheetProps {
  visible: boolean;
  faces: DialItem[];
  pid: string;
  /**
   * An ID that belongs to none of the faces is allowed and leaves all rows unmarked.
   */
  chosenId: string;
  onChoose: (id: string) => void;
  onReplace: () => void;
  /**
   * Serves two ways out, the dismissal of the sheet and the button beside the confirmation.
   */
  onCancel: () => void;
}

/** On a watch without room, the user chooses the face that goes. */
export function ReplaceSheet(props: ReplaceSheetProps) {
  const { visible, faces, pid, chosenId, onChoose, onReplace, onCancel } = props;
  const { theme, language } = useDynamicsContext();
  const { textTheme } = theme.theme;
  const { strings } = language;
  // Title, explanation and buttons stay in place while the rows scroll between them, so the user
  // can confirm from any position in the list.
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
          <ReplaceRow
            key={face.id}
            {...{ face, pid }}
            isChosen={face.id === chosenId}
            onPress={() => onChoose(face.id)}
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

interface ReplaceRowProps {
  face: DialItem;
  pid: string;
  isChosen: boolean;
  onPress: () => void;
}

/**
 * The row has no state of its own. Two rows can't both look chosen as long as the IDs in faces
 * differ, because the parent holds a single chosenId.
 */
function ReplaceRow({ face, pid, isChosen, onPress }: ReplaceRowProps) {
  const { imageTheme, textTheme } = useDynamicsContext().theme.theme;
  const { flatListItemSelectedRoundIcon: chosen, flatListItemUnSelectedRoundIcon: notChosen } = imageTheme;
  return (
    <Pressable accessibilityRole="radio" aria-checked={isChosen} onPress={onPress} style={styles.row}>
      <FacePicture icon={face.icon} pid={pid} {...gridTile(pid)} />
      <Text style={[textTheme.flatListItemTitle, styles.name]}>{face.dialName}</Text>
      <Image source={isChosen ? chosen : notChosen} style={styles.mark} />
    </Pressable>
  );
}

/**
 * The height limit leaves at least 15% of the window uncovered: on a window 800 high, the sheet
 * ends at 680. In a row, the picture and the mark keep their sizes and the name gives way.
 */
const styles = StyleSheet.create({
  sheet: { maxHeight: 0.85 * height },
  title: { textAlign: 'center', textTransform: 'uppercase', marginHorizontal: 24 },
  text: { textAlign: 'center', marginHorizontal: 24, marginTop: 12 },
  list: { marginVertical: 16 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 16, paddingVertical: 8, paddingHorizontal: 24 },
  name: { flex: 1 },
  mark: { width: 20, height: 20 },
});
