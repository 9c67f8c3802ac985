import { createContext, useMemo, useRef } from 'react';
import { ScrollView, type ScrollViewProps } from 'react-native';

/** The scroll view around a list. It lets the user drag a row to positions that aren't visible. */
export interface ScrollParent {
  /** Scrolls by the given distance, or to the end of the content. Returns how far it has scrolled. */
  scrollBy(distance: number): number;
  /** Calls back with the top and bottom of the visible area in the window. */
  measureVisibleArea(onMeasured: (top: number, bottom: number) => void): void;
}

export const ScrollParentContext = createContext<ScrollParent | undefined>(undefined);

/** A scroll view that the lists inside it can scroll while the user drags a row to its edge. */
export function ScrollArea(props: ScrollViewProps) {
  const scrollViewRef = useRef<ScrollView>(null);
  const scrollState = useRef({ offset: 0, contentHeight: 0, visibleHeight: 0 });
  const scrollParent = useMemo<ScrollParent>(
    () => ({
      scrollBy: (distance) => {
        const { offset, contentHeight, visibleHeight } = scrollState.current;
        const newOffset = Math.min(
          Math.max(offset + distance, 0),
          Math.max(contentHeight - visibleHeight, 0),
        );
        scrollState.current.offset = newOffset;
        scrollViewRef.current?.scrollTo({ y: newOffset, animated: false });
        return newOffset - offset;
      },
      measureVisibleArea: (onMeasured) =>
        scrollViewRef.current
          ?.getNativeScrollRef()
          ?.measureInWindow((_x, y, _width, height) => onMeasured(y, y + height)),
    }),
    [],
  );
  return (
    <ScrollParentContext value={scrollParent}>
      <ScrollView
        scrollEventThrottle={16}
        {...props}
        ref={scrollViewRef}
        onScroll={(event) => {
          scrollState.current.offset = event.nativeEvent.contentOffset.y;
          props.onScroll?.(event);
        }}
        onContentSizeChange={(_width, height) => {
          scrollState.current.contentHeight = height;
        }}
        onLayout={({ nativeEvent }) => {
          scrollState.current.visibleHeight = nativeEvent.layout.height;
        }}
      />
    </ScrollParentContext>
  );
}
