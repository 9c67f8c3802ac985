import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../context/dynamics';
import { PillButton } from '../PillButton';
import { Sheet } from '../Sheet';

interface ImagePickerViewProps {
  visible: boolean;
  /** True for a picture that is still to be taken, false for one from the album: see `pickPicture`. */
  onConfirmClick: (isCamera: boolean) => void;
  onCancelClick: () => void;
}

/** Asks where a picture is to come from. */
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
