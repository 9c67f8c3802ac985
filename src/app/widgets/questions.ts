import { onQuestion, type Question } from '../../platform/askUser';
import { systemClock } from '../../platform/clock';
import { openDialog } from './openDialog';

const ANSWER_AFTER_MS = 250;

/** Puts questions of parts without a screen to the user: see `askUser`. */
function pose({ content, leftTitle, rightTitle }: Question): Promise<boolean> {
  return new Promise((resolve) => {
    const answer = (isAccepted: boolean) => {
      dialog.close();
      systemClock.setTimeout(() => resolve(isAccepted), ANSWER_AFTER_MS);
    };
    const dialog = openDialog({
      content,
      leftTitle,
      rightTitle,
      leftButFunc: () => answer(false),
      rightButFunc: () => answer(true),
    });
  });
}

onQuestion(pose);
