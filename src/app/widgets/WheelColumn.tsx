import { memo, type ReactNode, useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';
import { isBrowser } from './isBrowser';
import { Text } from './Text';
import { useWheelControls } from './useWheelControls';
import { WheelRest } from './WheelRest';

interface WheelColumnProps {
  /** What is chosen here, for screen readers. */
  label?: string;
  /** The texts of the rows. They may end earlier or later; a column whose other rows change takes a new `key`. */
  rows: readonly string[];
  /** The row marked and placed in the middle at first; without one, none is marked. */
  startIndex?: number;
  /** Called each time the column comes to rest after the user has moved it. */
  onRest: (index: number) => void;
  /** Called also for each row that only passes the middle. */
  onTurn?: (index: number) => void;
  rowHeight: number;
  /** An odd number: the middle row is the chosen one. */
  visibleRows?: number;
  /** Draws a row otherwise than as its text. Give the same function every time. */
  renderRow?: (row: string, isChosen: boolean) => ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** A list that snaps a row into its middle. */
export function WheelColumn(props: WheelColumnProps) {
  const {
    label,
    rows,
    startIndex = -1,
    onRest,
    onTurn,
    rowHeight,
    visibleRows = 3,
    renderRow,
    style,
  } = props;
  const [chosen, setChosen] = useState(startIndex);
  const list = useRef<ScrollView>(null);
  const scrollTo = useCallback((y: number, animated = false) => list.current?.scrollTo({ y, animated }), []);
  const [rest] = useState(() => new WheelRest({ rowCount: rows.length, rowHeight, scrollTo, onRest }));
  const { isDragged, controls } = useWheelControls({ rest, rowCount: rows.length, rowHeight, visibleRows });

  useEffect(() => {
    rest.props = {
      rowCount: rows.length,
      rowHeight,
      scrollTo,
      onTurn,
      onRest: (index) => {
        setChosen(index);
        onRest(index);
      },
    };
  });
  const start = useRef(Math.max(startIndex, 0));
  const placeStart = useCallback(() => rest.place(start.current), [rest]);
  useLayoutEffect(() => {
    rest.open(start.current);
    return () => rest.close();
  }, [rest]);
  // The chosen row may be one of those that are gone.
  useEffect(() => {
    if (rest.row >= rows.length) rest.turnTo(rows.length - 1);
  }, [rest, rows.length]);

  const hold = () => rest.held();
  const release = () => rest.released();
  const margin = ((visibleRows - 1) / 2) * rowHeight;
  return (
    <View
      accessibilityRole="adjustable"
      accessibilityLabel={label}
      aria-valuetext={rows[chosen]}
      style={[{ height: visibleRows * rowHeight }, style]}
      {...controls}
      {...(isBrowser && {
        // Android would read the row's place as a second value.
        'aria-valuemin': 0,
        'aria-valuemax': rows.length - 1,
        'aria-valuenow': Math.max(chosen, 0),
        onTouchStart: hold,
        onTouchEnd: release,
        onTouchCancel: release,
      })}
    >
      <ScrollView
        ref={list}
        showsVerticalScrollIndicator={false}
        nestedScrollEnabled
        scrollEventThrottle={16}
        snapToInterval={rowHeight}
        decelerationRate="fast"
        onLayout={isBrowser ? undefined : placeStart}
        onScroll={({ nativeEvent }) => rest.scrolled(nativeEvent.contentOffset.y)}
        {...(!isBrowser && { onScrollBeginDrag: hold, onScrollEndDrag: release })}
        {...(isBrowser && { tabIndex: -1, style: isDragged ? dragged : snapping.list })}
        contentContainerStyle={{ paddingVertical: margin }}
      >
        {rows.map((row, index) => (
          <WheelRow
            key={row}
            row={row}
            isChosen={index === chosen}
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
  isChosen: boolean;
  height: number;
  renderRow?: (row: string, isChosen: boolean) => ReactNode;
}

const WheelRow = memo(function WheelRow({ row, isChosen, height, renderRow }: WheelRowProps) {
  const { textTheme } = useDynamicsContext().theme.theme;
  return (
    <View style={[styles.row, { height }, isBrowser && snapping.row]}>
      {renderRow ? (
        renderRow(row, isChosen)
      ) : (
        <Text style={isChosen ? textTheme.pickerTitle : textTheme.pickerCommonTitle}>{row}</Text>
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
const dragged = { scrollSnapType: 'none' } as ViewStyle;

/** Browsers snap by style; the toolkit's `snapToInterval` is for phones alone. */
const snapping = {
  list: { scrollSnapType: 'y mandatory' } as ViewStyle,
  row: { scrollSnapAlign: 'center' } as ViewStyle,
};
