/*
 * Draws the screenshots of the form as a row of thumbnails, each with a delete button in its
 * corner. It keeps no state: taps go to the callbacks of the parent, and the row changes when the
 * parent passes a new list.
 */
import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { canAddScreenshot, type Screenshot } from './screenshots';

interface ScreenshotRowProps {
  screenshots: readonly Screenshot[];
  onAdd: () => void;
  /**
   * Receives the position in `screenshots`, which is valid for the current list only. After
   * position 0 of a, b, c is deleted, 0 stands for b.
   */
  onDelete: (index: number) => void;
}

/** Shows the screenshots of the feedback, and a button to add another one. */
export function ScreenshotRow({ screenshots, onAdd, onDelete }: ScreenshotRowProps) {
  const { theme, language } = useDynamicsContext();
  const { imageTheme } = theme.theme;
  const { strings } = language;
  // Thumbnails share this label with the add button, because tapping a thumbnail calls `onAdd`
  // too. That still works when the add button is hidden.
  const addLabel = strings('feedback_add_screenshot');
  return (
    <View style={styles.row}>
      {screenshots.map(({ uri, link }, index) => (
        <View key={link}>
          <Pressable accessibilityRole="button" accessibilityLabel={addLabel} onPress={onAdd}>
            <Image source={{ uri }} style={styles.image} />
          </Pressable>
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={strings('delete')}
            hitSlop={10}
            onPress={() => onDelete(index)}
            style={styles.deleteButton}
          >
            <Image source={imageTheme.userFeedbackDelete} style={styles.icon} />
          </Pressable>
        </View>
      ))}
      {canAddScreenshot(screenshots) && (
        <Pressable accessibilityRole="button" accessibilityLabel={addLabel} onPress={onAdd}>
          <Image source={imageTheme.userFeedbackPicAdd} style={styles.image} />
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', marginHorizontal: 20, gap: 8 },
  image: { width: 88, height: 88, borderRadius: 12 },
  deleteButton: { position: 'absolute', top: 2, right: 2 },
  icon: { width: 24, height: 24 },
});
