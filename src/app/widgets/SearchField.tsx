/*
 * Draws a rounded bar with a search icon and a text input, styled by the current theme and reading
 * direction. It holds no text itself: each change goes to `onChange`, and the caller must pass the
 * new text back as `value` and do the filtering.
 */
import { Image, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';
import { useReadingDirection } from '../context/useReadingDirection';
import { TextInput } from './TextInput';

interface SearchFieldProps {
  value: string;
  onChange: (text: string) => void;
  /** Says what can be searched for. Defaults to the word "Search". */
  placeholder?: string;
}

/** Shows a search field that filters a list while the user types. */
export function SearchField({ value, onChange, placeholder }: SearchFieldProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme, textTheme } = theme.theme;
  const { isRightToLeft, textStyle } = useReadingDirection();
  // Screen readers get this label even if a placeholder is given, so the field keeps its name when
  // the placeholder gives way to entered text.
  const searchLabel = language.strings('search');
  return (
    <View style={[styles.field, { backgroundColor: colorTheme.searchInputBackgroundColor }]}>
      <Image source={imageTheme.searchIcon} style={styles.icon} />
      <TextInput
        accessibilityLabel={searchLabel}
        placeholder={placeholder ?? searchLabel}
        placeholderTextColor={colorTheme.placeholderTextColorColor}
        autoCorrect={false}
        returnKeyType="search"
        value={value}
        onChangeText={onChange}
        style={[textTheme.inputTitle, styles.input, isRightToLeft && textStyle]}
      />
    </View>
  );
}

/**
 * The radius is half the height, which makes the ends round. The input is as tall as the field.
 */
const styles = StyleSheet.create({
  field: {
    height: 48,
    marginHorizontal: 20,
    paddingHorizontal: 16,
    borderRadius: 24,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
  },
  icon: { width: 24, height: 24 },
  input: { flex: 1, height: 48, padding: 0 },
});
