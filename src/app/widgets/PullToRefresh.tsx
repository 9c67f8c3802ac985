/*
 * Wraps a scroll view so that pulling it down at its top calls `onRefresh`, and shows a spinner
 * only for refreshes that the user started. The props first pass through a hook that masks
 * `isRefreshing`; then phones get the native `RefreshControl`, while browsers get a version built
 * from touch and mouse events. That version keeps the scroll offset and the start of the pull in
 * refs, and the pull distance in state because it moves the spinner. A pull runs through start,
 * update and release, and is dropped if the content scrolls or the gesture is cancelled.
 */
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
  /** Text below the spinner. Only iPhones show it. */
  title?: string;
  ref?: Ref<ScrollView>;
}

/**
 * A scroll view that requests new content when the user pulls it down at its top. For lists, pass it as
 * `renderScrollComponent`.
 */
export function PullToRefresh(props: PullToRefreshProps) {
  const { spinnerColor, spinnerBackground, title, ...otherProps } = props;
  // From here on, `isRefreshing` is false during a refresh that no pull has started, and
  // `onRefresh` also records the pull.
  const { isRefreshing, onRefresh, ...scrollProps } = useUserRefreshProps(otherProps);
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  const color = spinnerColor ?? colorTheme.syncTextViewColor;
  const background = spinnerBackground ?? colorTheme.syncTextViewBackGroundColor;
  if (isBrowser) {
    return <BrowserPullToRefresh {...{ isRefreshing, onRefresh, color, background, scrollProps }} />;
  }
  const refreshControl = (
    <RefreshControl
      refreshing={isRefreshing}
      onRefresh={onRefresh}
      colors={[color]}
      tintColor={color}
      progressBackgroundColor={background}
      title={title}
      titleColor={textTheme.textTitle1.color}
    />
  );
  return <ScrollView {...scrollProps} refreshControl={refreshControl} />;
}

/** Hides the spinner if the refresh wasn't started by a pull. */
function useUserRefreshProps<Props extends Pick<PullToRefreshProps, 'isRefreshing' | 'onRefresh'>>(
  props: Props,
): Props {
  const { isRefreshing, onRefresh } = props;
  const [isUserRefresh, setUserRefresh] = useState(false);
  useEffect(() => {
    // Forgets the pull once the refresh ends; otherwise the next automatic refresh would show the
    // spinner, too.
    if (!isRefreshing) setUserRefresh(false);
  }, [isRefreshing]);
  const startUserRefresh = () => {
    setUserRefresh(true);
    onRefresh();
  };
  return { ...props, isRefreshing: isRefreshing && isUserRefresh, onRefresh: startUserRefresh };
}

interface BrowserPullToRefreshProps {
  isRefreshing: boolean;
  onRefresh: () => void;
  color: string;
  background: string;
  scrollProps: ScrollViewProps & { ref?: Ref<ScrollView> };
}

const SPINNER_SIZE = 40;
/**
 * Both distances are compared with the halved finger movement: the finger must move 128 to
 * refresh, and the spinner stops following it at 192.
 */
const REFRESH_DISTANCE = 64;
const MAX_PULL_DISTANCE = 96;

/** Replaces React Native's `RefreshControl`, which has no effect in browsers. */
function BrowserPullToRefresh({
  isRefreshing,
  onRefresh,
  color,
  background,
  scrollProps,
}: BrowserPullToRefreshProps) {
  const [pullDistance, setPullDistance] = useState(0);
  const scrollOffset = useRef(0);
  // Undefined while no pull is in progress, which makes `updatePull` ignore moves, such as those
  // of a mouse without a pressed button.
  const startY = useRef<number>(undefined);

  const startPull = (y: number) => {
    // A pull can start only at the top. A hidden automatic refresh doesn't prevent it, because
    // `isRefreshing` is already masked here.
    startY.current = scrollOffset.current <= 0 && !isRefreshing ? y : undefined;
  };
  const updatePull = (y: number) => {
    if (startY.current === undefined) return;
    // The content moves half as far as the finger, as if it resisted.
    if (scrollOffset.current <= 0)
      setPullDistance(Math.min(Math.max((y - startY.current) / 2, 0), MAX_PULL_DISTANCE));
    else endPull();
  };
  const endPull = () => {
    startY.current = undefined;
    setPullDistance(0);
  };
  const releasePull = () => {
    // Must run before `endPull`, which ends the gesture and resets the distance. A pull that was
    // never started has distance 0 and so doesn't refresh.
    if (pullDistance >= REFRESH_DISTANCE) onRefresh();
    endPull();
  };

  // The spinner's top edge is this minus its size: a pull of 10 puts it at -30, mostly cut off by
  // the frame, and a running refresh holds it at 24.
  const spinnerPosition = isRefreshing ? REFRESH_DISTANCE : pullDistance;
  const getTouchY = (event: GestureResponderEvent) => event.nativeEvent.touches[0]?.pageY ?? 0;
  // Browsers send pointer events for touches as well. Without this check, a finger would be
  // handled twice, here and by the touch handlers.
  const createMouseHandler = (handlePointer: (y: number) => void) => (event: PointerEvent) => {
    if (event.nativeEvent.pointerType === 'mouse') handlePointer(event.nativeEvent.pageY);
  };
  return (
    <View
      style={styles.frame}
      onTouchStart={(event) => startPull(getTouchY(event))}
      onTouchMove={(event) => updatePull(getTouchY(event))}
      onTouchEnd={releasePull}
      onTouchCancel={endPull}
      onPointerDown={createMouseHandler(startPull)}
      onPointerMove={createMouseHandler(updatePull)}
      onPointerUp={createMouseHandler(releasePull)}
      onPointerLeave={createMouseHandler(endPull)}
    >
      <ScrollView
        scrollEventThrottle={16}
        {...scrollProps}
        onScroll={(event) => {
          // Kept up to date for `startPull` and `updatePull`; a ref avoids rendering again on
          // every scroll event.
          scrollOffset.current = event.nativeEvent.contentOffset.y;
          scrollProps.onScroll?.(event);
        }}
      />
      {spinnerPosition > 0 && (
        <View style={[styles.spinner, { backgroundColor: background, top: spinnerPosition - SPINNER_SIZE }]}>
          <ActivityIndicator
            animating={isRefreshing || pullDistance >= REFRESH_DISTANCE}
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
    width: SPINNER_SIZE,
    height: SPINNER_SIZE,
    borderRadius: SPINNER_SIZE / 2,
    alignItems: 'center',
    justifyContent: 'center',
    boxShadow: '0px 1px 4px rgba(0, 0, 0, 0.3)',
    pointerEvents: 'none',
  },
});
