import { Image, type ImageSourcePropType, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';
import { Text } from './Text';

interface EmptyListProps {
  image: ImageSourcePropType;
  title: string;
  /** Explains what the list is for. */
  text?: string;
  /**
   * Set this if the list could not be loaded. An error message then replaces the texts, and a tap on it calls this
   * function.
   */
  onRetry?: () => void;
}

/** Shows an image and texts in the middle of a screen whose list is empty. */
export function EmptyList({ image, title, text, onRetry }: EmptyListProps) {
  const { theme, language } = useDynamicsContext();
  const { textTheme, colorTheme } = theme.theme;
  const imageElement = <Image source={image} style={styles.image} />;
  const titleStyle = [textTheme.flatListEmptyTitle, styles.text];
  if (onRetry) {
    return (
      <Pressable accessibilityRole="button" onPress={onRetry} style={styles.container}>
        {imageElement}
        <Text style={titleStyle}>{language.strings('health_connect_init_error')}</Text>
      </Pressable>
    );
  }
  const colorStyle = { color: colorTheme.placeholderTextColorColor };
  return (
    <View style={styles.container}>
      {imageElement}
      <Text style={titleStyle}>{title}</Text>
      {text ? <Text style={[textTheme.flatListItemSubTitle, colorStyle, styles.text]}>{text}</Text> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  container: { flex: 1, paddingHorizontal: 40, alignItems: 'center', justifyContent: 'center', gap: 12 },
  image: { width: 74, height: 74, marginBottom: 8 },
  text: { textAlign: 'center' },
});
