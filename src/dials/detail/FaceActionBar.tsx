/*
 * Turns the action chosen by getFaceAction into one or two buttons and connects them to the
 * methods of the screen's model. It keeps no state, so the buttons change when the parent passes
 * another action.
 */
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { FooterButton } from '../../app/widgets/FooterButton';
import { PillButton } from '../../app/widgets/PillButton';
import type { DialDetailScreen } from './DialDetailScreen';
import type { FaceAction } from './getFaceAction';

interface FaceActionBarProps {
  action: FaceAction;
  model: DialDetailScreen;
}

/** Shows the button for the watch face. If its file is on the phone, there is also a delete button. */
export function FaceActionBar({ action, model }: FaceActionBarProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { strings } = language;
  // getFaceAction returns 'dia_use' after it has ruled out that the face is on the watch, so the
  // delete button isn't offered here for a face that the watch holds.
  if (action === 'dia_use') {
    return (
      <View style={styles.buttonPair}>
        <PillButton
          text={strings('delete')}
          textStyle={textTheme.dialogCancelTextStyle}
          color={colorTheme.dialogCancelSelectColor}
          onPress={model.deleteFace}
        />
        <PillButton
          text={strings('dia_use')}
          textStyle={textTheme.buttonTitle}
          color={colorTheme.accentColor}
          onPress={model.openUseDialog}
        />
      </View>
    );
  }
  // The action doubles as the translation key. 'switch_dial' starts at once, while
  // 'download_and_use' asks first. 'current_dial' also gets the download handler, but its button
  // is disabled.
  return (
    <FooterButton
      text={strings(action)}
      disabled={action === 'current_dial'}
      onPress={action === 'switch_dial' ? model.activateFace : model.openDownloadDialog}
    />
  );
}

const styles = StyleSheet.create({
  buttonPair: { flexDirection: 'row', gap: 20, paddingHorizontal: 20, paddingVertical: 12 },
});
