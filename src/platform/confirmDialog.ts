export interface ConfirmDialogTexts {
  content: string;
  /** Label of the left button, which declines. */
  leftTitle: string;
  rightTitle: string;
}

type ConfirmHandler = (dialogTexts: ConfirmDialogTexts, sessionEndSignal: AbortSignal) => Promise<boolean>;

let confirmHandler: ConfirmHandler = async () => false;
let sessionAbortController = new AbortController();

/**
 * Shows a dialog for code that has no screen. Resolves after the dialog has closed: to true if the user has tapped the
 * right button, and otherwise to false. A tap outside the dialog and the back key also decline. Fails if the session
 * ends first.
 */
export function showConfirmDialog(dialogTexts: ConfirmDialogTexts): Promise<boolean> {
  return confirmHandler(dialogTexts, sessionAbortController.signal);
}

/** Closes all these dialogs when the session ends, so that the next user doesn't see them. */
export function cancelConfirmDialogs(): void {
  sessionAbortController.abort();
  sessionAbortController = new AbortController();
}

/** Sets the function that shows the dialogs. */
export function setConfirmHandler(handler: ConfirmHandler): void {
  confirmHandler = handler;
}
