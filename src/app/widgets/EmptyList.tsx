import { Image, type ImageSourcePropType, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';
import { Text } from './Text';

interface EmptyListProps {
  picture: ImageSourcePropType;
  title: string;
  /** What the list is good for. */
  text?: string;
  /** The list could not be had: in place of the texts it says so, and a tap asks for it again. */
  onRetry?: () => void;
}

/** Stands in the middle of a page that has nothing to list. */
export function EmptyList({ picture, title, text, onRetry }: EmptyListProps) {
  const { theme, language } = useDynamicsContext();
  const { textTheme, colorTheme } = theme.theme;
  const image = <Image source={picture} style={styles.picture} />;
  const titleStyle = [textTheme.flatListEmptyTitle, styles.text];
  if (onRetry) {
    return (
      <Pressable accessibilityRole="button" onPress={onRetry} style={styles.place}>
        {image}
        <Text style={titleStyle}>{language.strings('health_connect_init_error')}</Text>
      </Pressable>
    );
  }
  const faint = { color: colorTheme.placeholderTextColorColor };
  return (
    <View style={styles.place}>
      {image}
      <Text style={titleStyle}>{title}</Text>
      {text ? <Text style={[textTheme.flatListItemSubTitle, faint, styles.text]}>{text}</Text> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  place: { flex: 1, paddingHorizontal: 40, alignItems: 'center', justifyContent: 'center', gap: 12 },
  picture: { width: 74, height: 74, marginBottom: 8 },
  text: { textAlign: 'center' },
});
