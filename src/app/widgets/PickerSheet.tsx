import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';
import { BottomDoubleButton } from './BottomDoubleButton';
import { Sheet } from './Sheet';
import { Text } from './Text';

export interface PickerContentProps {
  title?: string;
  /** Written as it comes, rather than in capitals. */
  isTitlePlain?: boolean;
  /** Also for a touch beside the sheet, and for the back key. */
  onCancel: () => void;
  onConfirm: () => void;
  buttonHeight?: number;
  children: ReactNode;
}

/** A sheet to choose something from. It never closes itself: the caller clears `visible`. */
export function PickerSheet({ visible, ...content }: PickerContentProps & { visible: boolean }) {
  return (
    <Sheet visible={visible} label={content.title} onDismiss={content.onCancel}>
      <PickerContent {...content} />
    </Sheet>
  );
}

/** What stands in such a sheet. Its children start anew each time the sheet is opened. */
export function PickerContent(props: PickerContentProps) {
  const { title, isTitlePlain, onCancel, onConfirm, buttonHeight, children } = props;
  const { textTheme } = useDynamicsContext().theme.theme;
  return (
    <>
      {title ? (
        <Text
          accessibilityRole="header"
          style={[textTheme.dialogTextTitle3, styles.title, !isTitlePlain && styles.capitals]}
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
