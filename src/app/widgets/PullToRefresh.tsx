import { type Ref, useEffect, useRef, useState } from 'react';
import {
  ActivityIndicator,
  type GestureResponderEvent,
  type PointerEvent,
  RefreshControl,
  ScrollView,
  type ScrollViewProps,
  StyleSheet,
  View,
} from 'react-native';
import { useDynamicsContext } from '../context/dynamics';
import { isBrowser } from './isBrowser';

interface PullToRefreshProps extends ScrollViewProps {
  isRefreshing: boolean;
  onRefresh: () => void;
  spinnerColor?: string;
  spinnerBackground?: string;
  /** Shown under the spinner on an iPhone. */
  title?: string;
  ref?: Ref<ScrollView>;
}

/**
 * A scroll view that asks for new content when it is pulled down at its top. A list takes it through
 * `renderScrollComponent`.
 */
export function PullToRefresh(props: PullToRefreshProps) {
  const { spinnerColor, spinnerBackground, title, ...pull } = props;
  const { isRefreshing, onRefresh, ...scrollProps } = usePull(pull);
  const { colorTheme } = useDynamicsContext().theme.theme;
  const color = spinnerColor ?? colorTheme.syncTextViewColor;
  const background = spinnerBackground ?? colorTheme.syncTextViewBackGroundColor;
  if (isBrowser) {
    return <BrowserPull {...{ isRefreshing, onRefresh, color, background, scrollProps }} />;
  }
  const control = (
    <RefreshControl
      refreshing={isRefreshing}
      onRefresh={onRefresh}
      colors={[color]}
      tintColor={color}
      progressBackgroundColor={background}
      title={title}
    />
  );
  return <ScrollView {...scrollProps} refreshControl={control} />;
}

/** What is asked for without a pull shows no spinner. */
function usePull<Props extends Pick<PullToRefreshProps, 'isRefreshing' | 'onRefresh'>>(props: Props): Props {
  const { isRefreshing, onRefresh } = props;
  const [isPulled, setPulled] = useState(false);
  useEffect(() => {
    if (!isRefreshing) setPulled(false);
  }, [isRefreshing]);
  const pull = () => {
    setPulled(true);
    onRefresh();
  };
  return { ...props, isRefreshing: isRefreshing && isPulled, onRefresh: pull };
}

interface BrowserPullProps {
  isRefreshing: boolean;
  onRefresh: () => void;
  color: string;
  background: string;
  scrollProps: ScrollViewProps & { ref?: Ref<ScrollView> };
}

const spinnerSize = 40;
const threshold = 64;
const furthest = 96;

/** The toolkit's control does nothing in browsers. */
function BrowserPull({ isRefreshing, onRefresh, color, background, scrollProps }: BrowserPullProps) {
  const [pulled, setPulled] = useState(0);
  const offset = useRef(0);
  const startedAt = useRef<number>(undefined);

  const start = (y: number) => {
    startedAt.current = offset.current <= 0 && !isRefreshing ? y : undefined;
  };
  const move = (y: number) => {
    if (startedAt.current === undefined) return;
    // Half the finger's way, as if the content resisted.
    if (offset.current <= 0) setPulled(Math.min(Math.max((y - startedAt.current) / 2, 0), furthest));
    else end();
  };
  const end = () => {
    startedAt.current = undefined;
    setPulled(0);
  };
  const release = () => {
    if (pulled >= threshold) onRefresh();
    end();
  };

  const place = isRefreshing ? threshold : pulled;
  const touchY = (event: GestureResponderEvent) => event.nativeEvent.touches[0]?.pageY ?? 0;
  const ifMouse = (act: (y: number) => void) => (event: PointerEvent) => {
    if (event.nativeEvent.pointerType === 'mouse') act(event.nativeEvent.pageY);
  };
  return (
    <View
      style={styles.frame}
      onTouchStart={(event) => start(touchY(event))}
      onTouchMove={(event) => move(touchY(event))}
      onTouchEnd={release}
      onTouchCancel={end}
      onPointerDown={ifMouse(start)}
      onPointerMove={ifMouse(move)}
      onPointerUp={ifMouse(release)}
      onPointerLeave={ifMouse(end)}
    >
      <ScrollView
        scrollEventThrottle={16}
        {...scrollProps}
        onScroll={(event) => {
          offset.current = event.nativeEvent.contentOffset.y;
          scrollProps.onScroll?.(event);
        }}
      />
      {place > 0 && (
        <View style={[styles.spinner, { backgroundColor: background, top: place - spinnerSize }]}>
          <ActivityIndicator
            animating={isRefreshing || pulled >= threshold}
            hidesWhenStopped={false}
            color={color}
          />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1, overflow: 'hidden' },
  spinner: {
    position: 'absolute',
    alignSelf: 'center',
    width: spinnerSize,
    height: spinnerSize,
    borderRadius: spinnerSize / 2,
    alignItems: 'center',
    justifyContent: 'center',
    boxShadow: '0px 1px 4px rgba(0, 0, 0, 0.3)',
    pointerEvents: 'none',
  },
});
