import { createContext, type ReactNode, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { Animated, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useDynamicsContext } from '../../context/dynamics';
import { ThemeType } from '../../theme/enumerations';
import { getSlideDuration } from '../motion';
import { DragArea } from './DragArea';
import type { DragModel } from './DragModel';

/** For the handle within a row. */
export interface RowPlace {
  model: DragModel;
  index: number;
  /** "2/5" */
  position: string;
  isEnabled: boolean;
}

export const RowPlaceContext = createContext<RowPlace | undefined>(undefined);

interface DragRowProps extends RowPlace {
  holdMs: number;
  order: string;
  /** How far it has made way for the row that is moved, or has come itself. */
  shift: number;
  /** How far the finger has taken it. */
  distance?: number;
  isMoved: boolean;
  isInCard: boolean;
  onHeight: (height: number) => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

export function DragRow(props: DragRowProps) {
  const { model, index, position, isEnabled, holdMs, order, shift, distance, isMoved, isInCard, onHeight } =
    props;
  const { themeId, theme } = useDynamicsContext().theme;
  const { colorTheme } = theme;
  // A shadow lifts nothing from a black ground.
  const liftedColor =
    themeId === ThemeType.dark ? colorTheme.flatListItemDividerColor : colorTheme.flatListItemBackGroundColor;
  const [offset] = useState(() => new Animated.Value(0));
  const last = useRef({ order, shift, offset: 0 });

  useLayoutEffect(() => {
    const before = last.current;
    last.current = { order, shift, offset: distance ?? shift };
    if (distance !== undefined) {
      offset.setValue(distance);
      return;
    }
    // In its new order the list has put the row where it stood already, but for the last bit.
    if (before.order !== order) offset.setValue(before.offset - before.shift);
    else if (before.offset === shift) return;
    const glide = Animated.timing(offset, {
      toValue: shift,
      duration: getSlideDuration(150),
      useNativeDriver: false,
    });
    glide.start();
    return () => glide.stop();
  }, [order, shift, distance, offset]);

  const place = useMemo(() => ({ model, index, position, isEnabled }), [model, index, position, isEnabled]);
  const transform = [{ translateY: offset }, { scale: isMoved ? 1.03 : 1 }];
  return (
    <Animated.View
      onLayout={({ nativeEvent }) => onHeight(nativeEvent.layout.height)}
      style={[
        isMoved && styles.moved,
        isMoved && isInCard && [styles.lifted, { backgroundColor: liftedColor }],
        { transform },
      ]}
    >
      {isInCard && !isMoved && index > 0 && (
        <View style={[styles.divider, { backgroundColor: colorTheme.flatListItemDividerColor }]} />
      )}
      <DragArea
        holdMs={holdMs}
        isEnabled={isEnabled}
        onLift={() => model.lift(index)}
        onDrag={(moved, y) => model.drag(moved, y)}
        onDrop={() => model.drop()}
        style={props.style}
      >
        <RowPlaceContext value={place}>{props.children}</RowPlaceContext>
      </DragArea>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  moved: { zIndex: 1 },
  lifted: { borderRadius: 20, boxShadow: '0px 2px 12px rgba(0, 0, 0, 0.25)' },
  divider: { position: 'absolute', top: 0, left: 20, right: 20, height: 1 },
});
