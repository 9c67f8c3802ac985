/*
 * Loads a list of questions from the cloud as soon as the screen is mounted. Two requests run one
 * after the other, because the token from the first is a parameter of the second. A failure in
 * either leaves the list as it was and ends in the same error handler.
 */
import { showError } from '../app/widgets/showError';
import { callCloud, getList, requireValue } from '../cloud/callCloud';
import type { LoginInfo } from '../cloud/loginInfo';
import { VmWatchFetchAccess } from '../cloud/VmWatchFetchAccess';
import { ScreenModel } from '../platform/ScreenModel';

declare module '../app/navigation/types' {
  interface Routes {
    commonproblem: { loginInfo?: LoginInfo };
  }
}

interface Question {
  id: string;
  question: string;
}

/** Shows the common questions from the cloud. They are independent of the articles in the help centre. */
export class CommonQuestionScreen extends ScreenModel<{ datas: Question[] }> {
  constructor(private readonly languageId: string) {
    super({ datas: [] });
  }

  override onMount(): void {
    // The promise can be dropped here because `loadQuestions` catches the failures of its requests
    // itself.
    void this.loadQuestions();
  }

  private async loadQuestions(): Promise<void> {
    const cloud = new VmWatchFetchAccess();
    try {
      const token = await callCloud(cloud._onGetTemporaryToken, {}, (data) =>
        requireValue(data.temporaryToken),
      );
      const params = { token, region: this.languageId };
      const questions = await callCloud(cloud._onGetCommonProblems, params, getList);
      // Takes over just these two fields and turns the ID into a text, so 0 becomes '0'.
      this.setState({ datas: questions.map(({ id, question }) => ({ id: String(id), question })) });
    } catch (failure) {
      // A request may end after the user has left the screen, and its error would then appear out
      // of context.
      if (!this.isUnmounted) showError(failure);
    }
  }
}
