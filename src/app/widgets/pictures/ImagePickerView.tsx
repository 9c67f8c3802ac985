import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../context/dynamics';
import { PillButton } from '../PillButton';
import { Sheet } from '../Sheet';

interface ImagePickerViewProps {
  visible: boolean;
  /** Called with true if the user wants to take a photo, and with false for one from the album. See `pickImage`. */
  onConfirmClick: (isCamera: boolean) => void;
  onCancelClick: () => void;
}

/** Asks the user whether to take a photo or select one from the album. */
export function ImagePickerView({ visible, onConfirmClick, onCancelClick }: ImagePickerViewProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { strings } = language;
  const buttonProps = { textStyle: textTheme.buttonTitle, color: colorTheme.accentColor };
  return (
    <Sheet visible={visible} label={strings('picture_supplement')} onDismiss={onCancelClick}>
      <View style={styles.rows}>
        <View style={styles.row}>
          <PillButton {...buttonProps} text={strings('photograph')} onPress={() => onConfirmClick(true)} />
        </View>
        <View style={styles.row}>
          <PillButton {...buttonProps} text={strings('album')} onPress={() => onConfirmClick(false)} />
        </View>
        <View style={styles.row}>
          <PillButton
            text={strings('cancel')}
            textStyle={textTheme.dialogCancelTextStyle}
            color={colorTheme.dialogCancelSelectColor}
            onPress={onCancelClick}
          />
        </View>
      </View>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  rows: { gap: 12, paddingHorizontal: 20 },
  row: { flexDirection: 'row' },
});
