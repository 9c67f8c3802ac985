import { StyleSheet } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';
import { useReadingDirection } from '../app/context/useReadingDirection';
import { TextInput, type TextInputProps } from '../app/widgets/TextInput';

/** Shows a text field that is as wide as the screen. */
export function FormField(props: TextInputProps) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  const { textStyle } = useReadingDirection();
  return (
    <TextInput
      accessibilityLabel={props.placeholder}
      placeholderTextColor={colorTheme.placeholderTextColorColor}
      // An iPhone moves a field with several lines above the keyboard only if the field itself can't scroll.
      scrollEnabled={!props.multiline}
      {...props}
      style={[
        textTheme.inputTitle,
        textStyle,
        styles.field,
        props.multiline && styles.multilineField,
        { backgroundColor: colorTheme.flatListItemBackGroundColor },
      ]}
    />
  );
}

const styles = StyleSheet.create({
  field: { minHeight: 56, marginHorizontal: 20, paddingHorizontal: 20, borderRadius: 20 },
  multilineField: { minHeight: 140, paddingVertical: 16, textAlignVertical: 'top' },
});
