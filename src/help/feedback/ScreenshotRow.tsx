import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { hasRoom, type Screenshot } from './screenshots';

interface ScreenshotRowProps {
  pictures: readonly Screenshot[];
  onAdd: () => void;
  onDelete: (index: number) => void;
}

/** The pictures of a ticket in a row, and a place for the next one. */
export function ScreenshotRow({ pictures, onAdd, onDelete }: ScreenshotRowProps) {
  const { theme, language } = useDynamicsContext();
  const { imageTheme } = theme.theme;
  const { strings } = language;
  const add = strings('feedback_add_screenshot');
  return (
    <View style={styles.row}>
      {pictures.map(({ uri, link }, index) => (
        <View key={link}>
          <Pressable accessibilityRole="button" accessibilityLabel={add} onPress={onAdd}>
            <Image source={{ uri }} style={styles.picture} />
          </Pressable>
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={strings('delete')}
            hitSlop={10}
            onPress={() => onDelete(index)}
            style={styles.mark}
          >
            <Image source={imageTheme.userFeedbackDelete} style={styles.icon} />
          </Pressable>
        </View>
      ))}
      {hasRoom(pictures) && (
        <Pressable accessibilityRole="button" accessibilityLabel={add} onPress={onAdd}>
          <Image source={imageTheme.userFeedbackPicAdd} style={styles.picture} />
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', marginHorizontal: 20, gap: 8 },
  picture: { width: 88, height: 88, borderRadius: 12 },
  mark: { position: 'absolute', top: 2, right: 2 },
  icon: { width: 24, height: 24 },
});
