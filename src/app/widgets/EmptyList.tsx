import { Image, type ImageSourcePropType, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';
import { Text } from './Text';

interface EmptyListProps {
  picture: ImageSourcePropType;
  title: string;
  /** What the list is good for. */
  text?: string;
}

/** Stands in the middle of a page that has nothing to list. */
export function EmptyList({ picture, title, text }: EmptyListProps) {
  const { textTheme, colorTheme } = useDynamicsContext().theme.theme;
  const faint = { color: colorTheme.placeholderTextColorColor };
  return (
    <View style={styles.place}>
      <Image source={picture} style={styles.picture} />
      <Text style={[textTheme.flatListEmptyTitle, styles.text]}>{title}</Text>
      {text ? <Text style={[textTheme.flatListItemSubTitle, faint, styles.text]}>{text}</Text> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  place: { flex: 1, paddingHorizontal: 40, alignItems: 'center', justifyContent: 'center', gap: 12 },
  picture: { width: 74, height: 74, marginBottom: 8 },
  text: { textAlign: 'center' },
});
