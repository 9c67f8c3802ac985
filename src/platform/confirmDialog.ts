export interface ConfirmDialog {
  content: string;
  /** The left button declines. */
  leftTitle: string;
  rightTitle: string;
}

type Asker = (question: ConfirmDialog, withdrawn: AbortSignal) => Promise<boolean>;

let pose: Asker = async () => false;
let session = new AbortController();

/**
 * Asks the user on behalf of a part that has no screen. True once the right button was pressed and the dialog
 * is gone; a touch beside the dialog and the back key decline. Fails when the session ends before the answer.
 */
export function showConfirmDialog(question: ConfirmDialog): Promise<boolean> {
  return pose(question, session.signal);
}

/** The session is over: whoever signs in next must not be asked what it still wanted to know. */
export function cancelConfirmDialogs(): void {
  session.abort();
  session = new AbortController();
}

export function setConfirmHandler(asker: Asker): void {
  pose = asker;
}
