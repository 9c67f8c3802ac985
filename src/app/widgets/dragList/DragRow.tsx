import { createContext, type ReactNode, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { Animated, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useDynamicsContext } from '../../context/dynamics';
import { ThemeType } from '../../theme/enumerations';
import { getSlideDuration } from '../motion';
import { DragArea } from './DragArea';
import type { DragModel } from './DragModel';

/** Passed to the handle inside the row. */
export interface DragRowInfo {
  model: DragModel;
  index: number;
  /** Position for screen readers, e.g. "2/5". */
  positionLabel: string;
  isEnabled: boolean;
}

export const DragRowContext = createContext<DragRowInfo | undefined>(undefined);

interface DragRowProps extends DragRowInfo {
  longPressMs: number;
  orderKey: string;
  /** Distance that the row has moved to make room for the dragged one, or to its own new position. */
  shiftY: number;
  /** Distance that the finger has dragged the row. */
  dragDistance?: number;
  isMoving: boolean;
  isInCard: boolean;
  onHeightChange: (height: number) => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

export function DragRow(props: DragRowProps) {
  const {
    model,
    index,
    positionLabel,
    isEnabled,
    longPressMs,
    orderKey,
    shiftY,
    dragDistance,
    isMoving,
    isInCard,
    onHeightChange,
  } = props;
  const { themeId, theme } = useDynamicsContext().theme;
  const { colorTheme } = theme;
  // A shadow isn't visible on a black background, so use a lighter colour.
  const movingCardColor =
    themeId === ThemeType.dark ? colorTheme.flatListItemDividerColor : colorTheme.flatListItemBackGroundColor;
  const [offsetY] = useState(() => new Animated.Value(0));
  const lastLayout = useRef({ orderKey, shiftY, offsetY: 0 });

  useLayoutEffect(() => {
    const previousLayout = lastLayout.current;
    lastLayout.current = { orderKey, shiftY, offsetY: dragDistance ?? shiftY };
    if (dragDistance !== undefined) {
      offsetY.setValue(dragDistance);
      return;
    }
    // After a reorder, the list has already laid out the row close to where it was on screen. Animate only the
    // remaining distance.
    if (previousLayout.orderKey !== orderKey)
      offsetY.setValue(previousLayout.offsetY - previousLayout.shiftY);
    else if (previousLayout.offsetY === shiftY) return;
    const slideAnimation = Animated.timing(offsetY, {
      toValue: shiftY,
      duration: getSlideDuration(150),
      useNativeDriver: false,
    });
    slideAnimation.start();
    return () => slideAnimation.stop();
  }, [orderKey, shiftY, dragDistance, offsetY]);

  const rowInfo = useMemo(
    () => ({ model, index, positionLabel, isEnabled }),
    [model, index, positionLabel, isEnabled],
  );
  const transform = [{ translateY: offsetY }, { scale: isMoving ? 1.03 : 1 }];
  return (
    <Animated.View
      onLayout={({ nativeEvent }) => onHeightChange(nativeEvent.layout.height)}
      style={[
        isMoving && styles.movingRow,
        isMoving && isInCard && [styles.movingCard, { backgroundColor: movingCardColor }],
        { transform },
      ]}
    >
      {isInCard && !isMoving && index > 0 && (
        <View style={[styles.divider, { backgroundColor: colorTheme.flatListItemDividerColor }]} />
      )}
      <DragArea
        longPressMs={longPressMs}
        isEnabled={isEnabled}
        onDragStart={() => model.startDrag(index)}
        onDrag={(distance, y) => model.updateDrag(distance, y)}
        onDragEnd={() => model.dropRow()}
        style={props.style}
      >
        <DragRowContext value={rowInfo}>{props.children}</DragRowContext>
      </DragArea>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  movingRow: { zIndex: 1 },
  movingCard: { borderRadius: 20, boxShadow: '0px 2px 12px rgba(0, 0, 0, 0.25)' },
  divider: { position: 'absolute', top: 0, left: 20, right: 20, height: 1 },
});
