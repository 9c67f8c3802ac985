import { type ReactNode, useLayoutEffect, useRef } from 'react';
import { type OverlayHandle, type OverlayLayer, openOverlay } from './overlays';

interface OverlayProps {
  layer?: OverlayLayer;
  /** What the phone's back key does while this shows. Without it the key passes by. */
  onBack?: () => void;
  /** On its way out, it no longer keeps the user from the screen. */
  isLeaving?: boolean;
  children: ReactNode;
}

/** Draws its content above every screen for as long as the screen that declares it keeps it. */
export function Overlay({ layer = 'modal', onBack, isLeaving = false, children }: OverlayProps) {
  const handle = useRef<OverlayHandle>(undefined);
  const latestOnBack = useRef(onBack);
  const takesBackKey = onBack !== undefined;

  useLayoutEffect(() => {
    const opened = openOverlay(layer, null, takesBackKey ? () => latestOnBack.current?.() : undefined);
    handle.current = opened;
    return opened.close;
  }, [layer, takesBackKey]);

  useLayoutEffect(() => {
    latestOnBack.current = onBack;
    handle.current?.update(children, takesBackKey && !isLeaving);
  });

  return null;
}
