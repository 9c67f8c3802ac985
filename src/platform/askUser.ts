export interface Question {
  content: string;
  /** The left button declines. */
  leftTitle: string;
  rightTitle: string;
}

let pose: (question: Question) => Promise<boolean> = async () => false;

/**
 * Asks the user on behalf of a part that has no screen. True once the right button was pressed and the dialog
 * is gone; a touch beside the dialog and the back key decline.
 */
export function askUser(question: Question): Promise<boolean> {
  return pose(question);
}

export function onQuestion(asker: typeof pose): void {
  pose = asker;
}
