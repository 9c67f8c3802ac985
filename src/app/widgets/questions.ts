/*
 * Registers a handler that shows a question in a dialog and settles its promise by the tapped
 * button, or rejects it when the signal aborts. Either way, `end` first removes the listener and
 * closes the dialog.
 */
import { systemClock } from '../../platform/clock';
import { type ConfirmDialog, setConfirmHandler } from '../../platform/confirmDialog';
import { openDialog } from './openDialog';

/**
 * Delay between closing the dialog and settling the promise, for withdrawn questions too.
 */
const ANSWER_AFTER_MS = 250;

/** Puts questions of parts without a screen to the user: see `askUser`. */
function pose({ content, leftTitle, rightTitle }: ConfirmDialog, withdrawn: AbortSignal): Promise<boolean> {
  return new Promise((resolve, reject) => {
    const end = (settle: () => void) => {
      withdrawn.removeEventListener('abort', withdraw);
      dialog.close();
      systemClock.setTimeout(settle, ANSWER_AFTER_MS);
    };
    const withdraw = () => end(() => reject(new Error('The question was withdrawn.')));
    const answer = (isAccepted: boolean) => end(() => resolve(isAccepted));
    const dialog = openDialog({
      content,
      leftTitle,
      rightTitle,
      leftButFunc: () => answer(false),
      rightButFunc: () => answer(true),
    });
    withdrawn.addEventListener('abort', withdraw);
  });
}

setConfirmHandler(pose);
