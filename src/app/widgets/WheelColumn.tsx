import { memo, type ReactNode, useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';
import { isBrowser } from './isBrowser';
import { Text } from './Text';
import { useWheelControls } from './useWheelControls';
import { WheelTracker } from './WheelTracker';

interface WheelColumnProps {
  /** What is chosen here, for screen readers. */
  label?: string;
  /** The texts of the rows. They may end earlier or later; a column whose other rows change takes a new `key`. */
  rows: readonly string[];
  /** The row marked and placed in the middle at first; without one, none is marked. */
  initialIndex?: number;
  /** Called each time the column comes to rest after the user has moved it. */
  onSelect: (index: number) => void;
  /** Called also for each row that only passes the middle. */
  onChange?: (index: number) => void;
  rowHeight: number;
  /** An odd number: the middle row is the chosen one. */
  visibleRows?: number;
  /** Draws a row otherwise than as its text. Give the same function every time. */
  renderRow?: (row: string, isSelected: boolean) => ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** A list that snaps a row into its middle. */
export function WheelColumn(props: WheelColumnProps) {
  const {
    label,
    rows,
    initialIndex = -1,
    onSelect,
    onChange,
    rowHeight,
    visibleRows = 3,
    renderRow,
    style,
  } = props;
  const [selectedIndex, setSelectedIndex] = useState(initialIndex);
  const scrollViewRef = useRef<ScrollView>(null);
  const scrollTo = useCallback(
    (y: number, animated = false) => scrollViewRef.current?.scrollTo({ y, animated }),
    [],
  );
  const [tracker] = useState(
    () => new WheelTracker({ rowCount: rows.length, rowHeight, scrollTo, onSelect }),
  );
  const { isDragged, controls } = useWheelControls({
    tracker,
    rowCount: rows.length,
    rowHeight,
    visibleRows,
  });

  useEffect(() => {
    tracker.props = {
      rowCount: rows.length,
      rowHeight,
      scrollTo,
      onChange,
      onSelect: (index) => {
        setSelectedIndex(index);
        onSelect(index);
      },
    };
  });
  const initialRow = useRef(Math.max(initialIndex, 0));
  const showInitialRow = useCallback(() => tracker.jumpToRow(initialRow.current), [tracker]);
  useLayoutEffect(() => {
    tracker.onMount(initialRow.current);
    return () => tracker.onUnmount();
  }, [tracker]);
  // The chosen row may be one of those that are gone.
  useEffect(() => {
    if (tracker.currentRow >= rows.length) tracker.selectRow(rows.length - 1);
  }, [tracker, rows.length]);

  const startTouch = () => tracker.onTouchStart();
  const endTouch = () => tracker.onTouchEnd();
  const margin = ((visibleRows - 1) / 2) * rowHeight;
  return (
    <View
      accessibilityRole="adjustable"
      accessibilityLabel={label}
      aria-valuetext={rows[selectedIndex]}
      style={[{ height: visibleRows * rowHeight }, style]}
      {...controls}
      {...(isBrowser && {
        // Android would read the row's place as a second value.
        'aria-valuemin': 0,
        'aria-valuemax': rows.length - 1,
        'aria-valuenow': Math.max(selectedIndex, 0),
        onTouchStart: startTouch,
        onTouchEnd: endTouch,
        onTouchCancel: endTouch,
      })}
    >
      <ScrollView
        ref={scrollViewRef}
        showsVerticalScrollIndicator={false}
        nestedScrollEnabled
        scrollEventThrottle={16}
        snapToInterval={rowHeight}
        decelerationRate="fast"
        onLayout={isBrowser ? undefined : showInitialRow}
        onScroll={({ nativeEvent }) => tracker.onScroll(nativeEvent.contentOffset.y)}
        {...(!isBrowser && { onScrollBeginDrag: startTouch, onScrollEndDrag: endTouch })}
        {...(isBrowser && { tabIndex: -1, style: isDragged ? draggedStyle : snappingStyles.list })}
        contentContainerStyle={{ paddingVertical: margin }}
      >
        {rows.map((row, index) => (
          <WheelRow
            key={row}
            row={row}
            isSelected={index === selectedIndex}
            height={rowHeight}
            renderRow={renderRow}
          />
        ))}
      </ScrollView>
    </View>
  );
}

interface WheelRowProps {
  row: string;
  isSelected: boolean;
  height: number;
  renderRow?: (row: string, isSelected: boolean) => ReactNode;
}

const WheelRow = memo(function WheelRow({ row, isSelected, height, renderRow }: WheelRowProps) {
  const { textTheme } = useDynamicsContext().theme.theme;
  return (
    <View style={[styles.row, { height }, isBrowser && snappingStyles.row]}>
      {renderRow ? (
        renderRow(row, isSelected)
      ) : (
        <Text style={isSelected ? textTheme.pickerTitle : textTheme.pickerCommonTitle}>{row}</Text>
      )}
    </View>
  );
});

interface WheelBandProps {
  rowHeight: number;
  visibleRows?: number;
  children: ReactNode;
}

/** Lays columns side by side over the band that marks their middle rows. */
export function WheelBand({ rowHeight, visibleRows = 3, children }: WheelBandProps) {
  const { colorTheme } = useDynamicsContext().theme.theme;
  const band = { top: ((visibleRows - 1) / 2) * rowHeight, height: rowHeight };
  return (
    <View style={styles.columns}>
      <View style={[styles.band, band, { backgroundColor: colorTheme.dialogValueSelectColor }]} />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { alignItems: 'center', justifyContent: 'center' },
  columns: { flexDirection: 'row' },
  band: { position: 'absolute', left: 0, right: 0, borderRadius: 20 },
});

/** A column that snaps would stand still under the mouse. */
const draggedStyle = { scrollSnapType: 'none' } as ViewStyle;

/** Browsers snap by style; the toolkit's `snapToInterval` is for phones alone. */
const snappingStyles = {
  list: { scrollSnapType: 'y mandatory' } as ViewStyle,
  row: { scrollSnapAlign: 'center' } as ViewStyle,
};
