import { type ReactNode, useLayoutEffect, useRef } from 'react';
import { type OverlayHandle, type OverlayLayer, openOverlay } from './overlays';

interface OverlayProps {
  layer?: OverlayLayer;
  /** What the phone's back key does while this shows. Without it the key passes by. */
  onBack?: () => void;
  /** On its way out, it no longer keeps the user from the screen. */
  isClosing?: boolean;
  children: ReactNode;
}

/** Draws its content above every screen for as long as the screen that declares it keeps it. */
export function Overlay({ layer = 'modal', onBack, isClosing = false, children }: OverlayProps) {
  const handleRef = useRef<OverlayHandle>(undefined);
  const latestOnBack = useRef(onBack);
  const handlesBackKey = onBack !== undefined;

  useLayoutEffect(() => {
    const handle = openOverlay(layer, null, handlesBackKey ? () => latestOnBack.current?.() : undefined);
    handleRef.current = handle;
    return handle.close;
  }, [layer, handlesBackKey]);

  useLayoutEffect(() => {
    latestOnBack.current = onBack;
    handleRef.current?.update(children, handlesBackKey && !isClosing);
  });

  return null;
}
