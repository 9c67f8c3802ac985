export interface Question {
  content: string;
  /** The left button declines. */
  leftTitle: string;
  rightTitle: string;
}

type Asker = (question: Question, withdrawn: AbortSignal) => Promise<boolean>;

let pose: Asker = async () => false;
let session = new AbortController();

/**
 * Asks the user on behalf of a part that has no screen. True once the right button was pressed and the dialog
 * is gone; a touch beside the dialog and the back key decline. Fails when the session ends before the answer.
 */
export function askUser(question: Question): Promise<boolean> {
  return pose(question, session.signal);
}

/** The session is over: whoever signs in next must not be asked what it still wanted to know. */
export function withdrawQuestions(): void {
  session.abort();
  session = new AbortController();
}

export function onQuestion(asker: Asker): void {
  pose = asker;
}
