import { type ReactNode, useContext, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { systemClock } from '../../platform/clock';
import { OwnScreenContext } from '../context/ownScreen';
import { isBrowser } from '../widgets/isBrowser';
import { overlays } from '../widgets/overlay/overlays';
import type { ScreenPlace } from './ScreenPlace';

const UNCOVERED_MS = 100;

interface ScreenPageProps {
  place: ScreenPlace;
  title: string | undefined;
  children: ReactNode;
}

/** What stands below a screen's header. The focus enters with the user, as soon as no dialog wants it. */
export function ScreenPage({ place, title, children }: ScreenPageProps) {
  const { isInFront } = useContext(OwnScreenContext);
  const isAsked = useStore(overlays, ({ entries }) => entries.some(({ isAsking }) => isAsking));
  const isReached = isInFront && !isAsked;
  useEffect(() => {
    if (!isReached) return undefined;
    // On a phone, one that opens with a waiting card is entered once that has gone.
    if (isBrowser) place.enter();
    // A page that was covered takes the focus only when it has begun to show again.
    const retry = systemClock.setTimeout(() => place.enter(), UNCOVERED_MS);
    return () => systemClock.clearTimeout(retry);
  }, [isReached, place]);
  useEffect(() => {
    if (isBrowser && isInFront)
      document.title = [title || place.name, 'QIV Watch'].filter(Boolean).join(' – ');
  }, [isInFront, title, place]);
  return (
    // Phones leave out a view that draws nothing, unless it says otherwise.
    <View ref={place.setPage} collapsable={false} style={styles.page}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1 } });
