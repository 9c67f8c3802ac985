import { memo, type ReactNode, useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';
import { isBrowser } from './isBrowser';
import { Text } from './Text';
import { useWheelControls } from './useWheelControls';
import { WheelTracker } from './WheelTracker';

interface WheelColumnProps {
  /** Tells screen readers what the user selects here. */
  label?: string;
  /** Texts of the rows. Rows may be added or removed at the end. If others change, give the column a new `key`. */
  rows: readonly string[];
  /** Row that is selected initially. Without it, the first row is in the middle, but not selected. */
  initialIndex?: number;
  /** Called each time the column stops after the user has moved it. */
  onSelect: (index: number) => void;
  /** Called for each row that passes the middle. */
  onChange?: (index: number) => void;
  rowHeight: number;
  /** An odd number, because the middle row is the selected one. */
  visibleRows?: number;
  /** Renders a row. By default, its text is shown. Always pass the same function. */
  renderRow?: (row: string, isSelected: boolean) => ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** Shows a column of a picker wheel. When it stops, the nearest row moves into the middle. */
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
  const trackerProps = {
    rowCount: rows.length,
    rowHeight,
    scrollTo: (y: number, animated = false) => scrollViewRef.current?.scrollTo({ y, animated }),
    onChange,
    onSelect: (index: number) => {
      setSelectedIndex(index);
      onSelect(index);
    },
  };
  const [tracker] = useState(() => new WheelTracker(trackerProps));
  const { isDragging, controlProps } = useWheelControls({
    tracker,
    rowCount: rows.length,
    rowHeight,
    visibleRows,
  });

  useEffect(() => {
    tracker.props = trackerProps;
  });
  const initialRowIndex = useRef(Math.max(initialIndex, 0));
  const jumpToInitialRow = useCallback(() => tracker.jumpToRow(initialRowIndex.current), [tracker]);
  useLayoutEffect(() => {
    tracker.onMount(initialRowIndex.current);
    return () => tracker.onUnmount();
  }, [tracker]);
  // If the selected row has been removed, select the last one.
  useEffect(() => {
    if (tracker.currentIndex >= rows.length) tracker.selectRow(rows.length - 1);
  }, [tracker, rows.length]);

  const startTouch = () => tracker.onTouchStart();
  const endTouch = () => tracker.onTouchEnd();
  const verticalPadding = ((visibleRows - 1) / 2) * rowHeight;
  return (
    <View
      accessibilityRole="adjustable"
      accessibilityLabel={label}
      aria-valuetext={rows[selectedIndex]}
      style={[{ height: visibleRows * rowHeight }, style]}
      {...controlProps}
      {...(isBrowser && {
        // Set these values only in a browser. Android would read the row's index aloud as a second value.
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
        onLayout={isBrowser ? undefined : jumpToInitialRow}
        onScroll={({ nativeEvent }) => tracker.onScroll(nativeEvent.contentOffset.y)}
        {...(!isBrowser && { onScrollBeginDrag: startTouch, onScrollEndDrag: endTouch })}
        {...(isBrowser && { tabIndex: -1, style: isDragging ? draggedStyle : snappingStyles.list })}
        contentContainerStyle={{ paddingVertical: verticalPadding }}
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

/** Shows columns next to each other, in front of the band that marks their middle rows. */
export function WheelBand({ rowHeight, visibleRows = 3, children }: WheelBandProps) {
  const { colorTheme } = useDynamicsContext().theme.theme;
  const bandPosition = { top: ((visibleRows - 1) / 2) * rowHeight, height: rowHeight };
  return (
    <View style={styles.columns}>
      <View style={[styles.band, bandPosition, { backgroundColor: colorTheme.dialogValueSelectColor }]} />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { alignItems: 'center', justifyContent: 'center' },
  columns: { flexDirection: 'row' },
  band: { position: 'absolute', left: 0, right: 0, borderRadius: 20 },
});

/** Turns off snapping, which would keep the column from following the mouse. */
const draggedStyle = { scrollSnapType: 'none' } as ViewStyle;

/** Styles that make the column snap in browsers. React Native's `snapToInterval` works only on phones. */
const snappingStyles = {
  list: { scrollSnapType: 'y mandatory' } as ViewStyle,
  row: { scrollSnapAlign: 'center' } as ViewStyle,
};
