import { type ReactNode, useContext, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { OwnScreenContext } from '../context/ownScreen';
import { inBrowser } from '../widgets/inBrowser';
import { overlays } from '../widgets/overlay/overlays';
import type { ScreenPlace } from './ScreenPlace';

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
    if (isReached) place.enter();
  }, [isReached, place]);
  useEffect(() => {
    if (inBrowser && isInFront)
      document.title = [title || place.name, 'QIV Watch'].filter(Boolean).join(' – ');
  }, [isInFront, title, place]);
  return (
    <View ref={place.addPart} style={styles.page}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1 } });
