import { StyleSheet, View } from 'react-native';
import { WINDOW_WIDTH } from '../../platform/windowSize';
import { useDynamicsContext } from '../context/dynamics';
import { PillButton } from './PillButton';

export interface BottomDoubleButtonProps {
  /** Whether to show only the confirm button. */
  isSingle?: boolean;
  cancelText?: string;
  confirmText?: string;
  /** See `height` of `PillButton`. */
  buttonHeight?: number;
  /** Called when the user presses the cancel button. */
  onErrorBlock?: () => void;
  /** Called when the user presses the confirm button. */
  onSuccessBlock?: () => void;
}

/** Shows the cancel and confirm buttons at the end of sheets and pickers. */
export function BottomDoubleButton(props: BottomDoubleButtonProps) {
  const { isSingle, cancelText, confirmText, buttonHeight, onErrorBlock, onSuccessBlock } = props;
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const confirmLabel = confirmText ?? language.strings('confirm');
  if (isSingle) {
    return (
      <View style={styles.single}>
        <PillButton
          text={confirmLabel}
          textStyle={textTheme.buttonTitle1}
          color={colorTheme.accentColor}
          onPress={onSuccessBlock}
        />
      </View>
    );
  }
  return (
    <View style={styles.double}>
      <PillButton
        text={cancelText ?? language.strings('cancel')}
        textStyle={textTheme.dialogCancelTextStyle}
        color={colorTheme.dialogCancelSelectColor}
        height={buttonHeight}
        onPress={onErrorBlock}
      />
      <PillButton
        text={confirmLabel}
        textStyle={textTheme.dialogConfirmTextStyle}
        color={colorTheme.dialogConfirmSelectColor}
        height={buttonHeight}
        onPress={onSuccessBlock}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  single: { width: WINDOW_WIDTH - 40, alignSelf: 'center', flexDirection: 'row' },
  double: { width: WINDOW_WIDTH - 40, marginTop: -1, alignSelf: 'center', flexDirection: 'row', gap: 20 },
});
