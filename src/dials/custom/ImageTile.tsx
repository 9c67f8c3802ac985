/*
 * Offers adding a picture while there is none, and otherwise shows the picture with a badge for
 * deleting it. Both states use the same shape, chosen by watch model, so the tile keeps its size
 * when a picture is added or removed.
 */
import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import { DeleteBadge } from '../faces/DeleteBadge';

interface ImageTileProps {
  pid: string;
  hasImage: boolean;
  imageUri: string | undefined;
  onAdd: () => void;
  onDelete: () => void;
}

/** Shows the image of the watch face, or a button to add one. */
export function ImageTile({ pid, hasImage, imageUri, onAdd, onDelete }: ImageTileProps) {
  const { theme, language } = useDynamicsContext();
  const images = theme.theme.imageTheme;
  const isRound = isSecondWatchModel(pid);
  const shapeStyle = isRound ? styles.round : styles.rectangular;
  // `hasImage` alone decides, not `imageUri`. The delete badge is therefore available even if the
  // address is undefined.
  if (!hasImage) {
    return (
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={language.strings('dial_background')}
        onPress={onAdd}
      >
        <Image
          source={
            isRound ? images.deviceDialWatchCustomDialAddIcon2 : images.deviceDialWatchCustomDialAddIcon
          }
          style={shapeStyle}
        />
      </Pressable>
    );
  }
  return (
    <View>
      <Image source={{ uri: imageUri }} resizeMode="cover" style={shapeStyle} />
      <DeleteBadge onPress={onDelete} />
    </View>
  );
}

/**
 * Both shapes are 104 high. The round one is a circle because its radius of 52 is half its side.
 */
const styles = StyleSheet.create({
  rectangular: { width: 85, height: 104, borderRadius: 25 },
  round: { width: 104, height: 104, borderRadius: 52 },
});
