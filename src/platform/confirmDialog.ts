export interface ConfirmDialog {
  content: string;
  /** Label of the left button, which declines. */
  leftTitle: string;
  rightTitle: string;
}

type ConfirmHandler = (dialog: ConfirmDialog, sessionEndSignal: AbortSignal) => Promise<boolean>;

let confirmHandler: ConfirmHandler = async () => false;
let sessionAbort = new AbortController();

/**
 * Shows a dialog for code that has no screen. Resolves after the dialog has closed: to true if the user has tapped the
 * right button, and otherwise to false. A tap outside the dialog and the back key also decline. Fails if the session
 * ends first.
 */
export function showConfirmDialog(dialog: ConfirmDialog): Promise<boolean> {
  return confirmHandler(dialog, sessionAbort.signal);
}

/** Closes all these dialogs when the session ends, so that the next user doesn't see them. */
export function cancelConfirmDialogs(): void {
  sessionAbort.abort();
  sessionAbort = new AbortController();
}

/** Sets the function that shows the dialogs. */
export function setConfirmHandler(handler: ConfirmHandler): void {
  confirmHandler = handler;
}
