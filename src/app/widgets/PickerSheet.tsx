import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';
import { BottomDoubleButton } from './BottomDoubleButton';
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

/** Content of a `PickerSheet`. Its children lose their state when the sheet is closed. */
export function PickerContent(props: PickerContentProps) {
  const { title, keepsTitleCase, onCancel, onConfirm, buttonHeight, children } = props;
  const { textTheme } = useDynamicsContext().theme.theme;
  return (
    <>
      {title ? (
        <Text
          accessibilityRole="header"
          style={[textTheme.dialogTextTitle3, styles.title, !keepsTitleCase && styles.capitals]}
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
  title: { marginHorizontal: 20 },
  capitals: { textTransform: 'uppercase' },
  content: { marginHorizontal: 20, marginVertical: 20 },
});
