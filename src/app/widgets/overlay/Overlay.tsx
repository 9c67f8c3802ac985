import { type ReactNode, useLayoutEffect, useRef } from 'react';
import { type OverlayHandle, type OverlayLayer, openOverlay } from './overlays';

interface OverlayProps {
  layer?: OverlayLayer;
  /** Called when the user presses the back key. Without it, the overlay ignores the key. */
  onBack?: () => void;
  /** Whether the overlay is disappearing. It then no longer blocks the screen. */
  isClosing?: boolean;
  children: ReactNode;
}

/** Shows its content above all screens while it's mounted. */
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
