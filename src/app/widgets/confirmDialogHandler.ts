/*
 * Registers a handler that opens a dialog and turns its outcome into a promise: true or false for
 * the buttons, an error if the signal aborts.
 */
import { systemClock } from '../../platform/clock';
import { type ConfirmDialogTexts, setConfirmHandler } from '../../platform/confirmDialog';
import { openDialog } from './openDialog';

const RESULT_DELAY_MS = 250;

/** Shows the confirmation dialogs of code that has no screen. See `showConfirmDialog`. */
function openConfirmDialog(
  { content, leftTitle, rightTitle }: ConfirmDialogTexts,
  cancelSignal: AbortSignal,
): Promise<boolean> {
  return new Promise((resolve, reject) => {
    // Both outcomes end here. The listener is removed first, so that a later abort can't close the
    // dialog again. `dialog` is assigned further down, but this runs only after a tap or an abort.
    const closeDialog = (settlePromise: () => void) => {
      cancelSignal.removeEventListener('abort', cancel);
      dialog.close();
      systemClock.setTimeout(settlePromise, RESULT_DELAY_MS);
    };
    const cancel = () => closeDialog(() => reject(new Error('The dialog was cancelled.')));
    const respond = (isAccepted: boolean) => closeDialog(() => resolve(isAccepted));
    const dialog = openDialog({
      content,
      leftTitle,
      rightTitle,
      leftButFunc: () => respond(false),
      rightButFunc: () => respond(true),
    });
    cancelSignal.addEventListener('abort', cancel);
  });
}

setConfirmHandler(openConfirmDialog);
