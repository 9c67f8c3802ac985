import { createContext, useMemo, useRef } from 'react';
import { ScrollView, type ScrollViewProps } from 'react-native';

/** What scrolls around a dragged row, so that the row can reach places out of sight. */
export interface Surroundings {
  /** Scrolls as far as there is something left, and says how far that was. */
  scrollBy(distance: number): number;
  /** Tells where the visible part begins and ends in the window. */
  measure(take: (top: number, bottom: number) => void): void;
}

export const SurroundingsContext = createContext<Surroundings | undefined>(undefined);

/** A scroll view that lists inside it can scroll while a row is dragged to its edge. */
export function ScrollArea(props: ScrollViewProps) {
  const view = useRef<ScrollView>(null);
  const extent = useRef({ offset: 0, content: 0, height: 0 });
  const surroundings = useMemo<Surroundings>(
    () => ({
      scrollBy: (distance) => {
        const { offset, content, height } = extent.current;
        const next = Math.min(Math.max(offset + distance, 0), Math.max(content - height, 0));
        extent.current.offset = next;
        view.current?.scrollTo({ y: next, animated: false });
        return next - offset;
      },
      measure: (take) =>
        view.current?.getNativeScrollRef()?.measureInWindow((_x, y, _width, height) => take(y, y + height)),
    }),
    [],
  );
  return (
    <SurroundingsContext value={surroundings}>
      <ScrollView
        scrollEventThrottle={16}
        {...props}
        ref={view}
        onScroll={(event) => {
          extent.current.offset = event.nativeEvent.contentOffset.y;
          props.onScroll?.(event);
        }}
        onContentSizeChange={(_width, height) => {
          extent.current.content = height;
        }}
        onLayout={({ nativeEvent }) => {
          extent.current.height = nativeEvent.layout.height;
        }}
      />
    </SurroundingsContext>
  );
}
