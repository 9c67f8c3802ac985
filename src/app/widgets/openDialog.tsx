import { systemClock } from '../../platform/clock';
import { CommonDialog, type CommonDialogProps } from './CommonDialog';
import { openOverlay } from './overlay/overlays';
import { FADE_MS } from './overlay/useFade';

/** Opens a `CommonDialog` from code outside components. Its buttons don't close it: call `close`. */
export function openDialog(props: Omit<CommonDialogProps, 'show' | 'hasModal'>): { close(): void } {
  const overlay = openOverlay('modal', <CommonDialog {...props} />);
  return {
    close: () => {
      overlay.update(<CommonDialog {...props} show={false} />);
      systemClock.setTimeout(overlay.close, FADE_MS);
    },
  };
}
