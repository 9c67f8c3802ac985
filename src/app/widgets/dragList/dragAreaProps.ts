import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface DragAreaProps {
  /** Duration of the long press that starts a drag. 0 starts it at once. A mouse only has to move. */
  longPressMs: number;
  isEnabled: boolean;
  onDragStart: () => void;
  /** Called with the distance since the start, and with the finger's position in the window. */
  onDrag: (distance: number, fingerY: number) => void;
  onDragEnd: () => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}
