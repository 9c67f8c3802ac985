import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { WINDOW_WIDTH } from '../../platform/windowSize';
import { useDynamicsContext } from '../context/dynamics';
import { BottomDoubleButton } from './BottomDoubleButton';
import { DOT_MATRIX_WIDTH_FACTOR, getWordFontSize } from './getTextFontSize';
import { Sheet } from './Sheet';
import { Text } from './Text';

export interface PickerContentProps {
  title?: string;
  /** Whether to show the title as it is, instead of in capital letters. */
  keepsTitleCase?: boolean;
  /** Called when the user cancels, taps next to the sheet, or presses the back key. */
  onCancel: () => void;
  onConfirm: () => void;
  buttonHeight?: number;
  children: ReactNode;
}

/** Shows a sheet for selecting something. The caller closes it by setting `visible` to false. */
export function PickerSheet({ visible, ...contentProps }: PickerContentProps & { visible: boolean }) {
  return (
    <Sheet visible={visible} label={contentProps.title} onDismiss={contentProps.onCancel}>
      <PickerContent {...contentProps} />
    </Sheet>
  );
}

const MARGIN = 20;
const MAX_WORD_WIDTH = (WINDOW_WIDTH - 2 * MARGIN) * DOT_MATRIX_WIDTH_FACTOR;

/** Content of a `PickerSheet`. Its children lose their state when the sheet is closed. */
export function PickerContent(props: PickerContentProps) {
  const { title, keepsTitleCase, onCancel, onConfirm, buttonHeight, children } = props;
  const { dialogTextTitle3 } = useDynamicsContext().theme.theme.textTheme;
  return (
    <>
      {title ? (
        <Text
          accessibilityRole="header"
          style={[
            dialogTextTitle3,
            { fontSize: getWordFontSize(title, dialogTextTitle3, MAX_WORD_WIDTH) },
            styles.title,
            !keepsTitleCase && styles.capitals,
          ]}
        >
          {title}
        </Text>
      ) : null}
      <View style={styles.content}>{children}</View>
      <BottomDoubleButton buttonHeight={buttonHeight} onErrorBlock={onCancel} onSuccessBlock={onConfirm} />
    </>
  );
}

const styles = StyleSheet.create({
  title: { marginHorizontal: MARGIN },
  capitals: { textTransform: 'uppercase' },
  content: { marginHorizontal: MARGIN, marginVertical: 20 },
});
