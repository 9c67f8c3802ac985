import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface DragAreaProps {
  /** How long a finger rests before it lifts what is under it; 0 for at once. A mouse only has to move. */
  longPressMs: number;
  isEnabled: boolean;
  onDragStart: () => void;
  /** How far it was dragged since, and where in the window the finger is. */
  onDrag: (distance: number, fingerY: number) => void;
  onDragEnd: () => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}
