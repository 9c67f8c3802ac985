export interface ConfirmDialog {
  content: string;
  /** The left button declines. */
  leftTitle: string;
  rightTitle: string;
}

type ConfirmHandler = (dialog: ConfirmDialog, sessionEndSignal: AbortSignal) => Promise<boolean>;

let confirmHandler: ConfirmHandler = async () => false;
let sessionAbort = new AbortController();

/**
 * Asks the user on behalf of a part that has no screen. True once the right button was pressed and the dialog
 * is gone; a touch beside the dialog and the back key decline. Fails when the session ends before the answer.
 */
export function showConfirmDialog(dialog: ConfirmDialog): Promise<boolean> {
  return confirmHandler(dialog, sessionAbort.signal);
}

/** The session is over: whoever signs in next must not be asked what it still wanted to know. */
export function cancelConfirmDialogs(): void {
  sessionAbort.abort();
  sessionAbort = new AbortController();
}

export function setConfirmHandler(handler: ConfirmHandler): void {
  confirmHandler = handler;
}
