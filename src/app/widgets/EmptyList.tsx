import { Image, type ImageSourcePropType, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';
import { Text } from './Text';

interface EmptyListProps {
  image: ImageSourcePropType;
  title: string;
  /** What the list is good for. */
  text?: string;
  /** The list could not be had: in place of the texts it says so, and a tap asks for it again. */
  onRetry?: () => void;
}

/** Stands in the middle of a page that has nothing to list. */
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
  const textColor = { color: colorTheme.placeholderTextColorColor };
  return (
    <View style={styles.container}>
      {imageElement}
      <Text style={titleStyle}>{title}</Text>
      {text ? <Text style={[textTheme.flatListItemSubTitle, textColor, styles.text]}>{text}</Text> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  container: { flex: 1, paddingHorizontal: 40, alignItems: 'center', justifyContent: 'center', gap: 12 },
  image: { width: 74, height: 74, marginBottom: 8 },
  text: { textAlign: 'center' },
});
