import { tellFailure } from '../app/widgets/tellFailure';
import { ask, listOf, present } from '../cloud/ask';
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

/** The questions that the cloud itself keeps. */
export class CommonQuestionScreen extends ScreenModel<{ datas: Question[] }> {
  constructor(private readonly languageId: string) {
    super({ datas: [] });
  }

  override open(): void {
    void this.load();
  }

  private async load(): Promise<void> {
    const cloud = new VmWatchFetchAccess();
    try {
      const token = await ask(cloud._onGetTemporaryToken, {}, (data) => present(data.temporaryToken));
      const question = { token, region: this.languageId };
      const list = await ask(cloud._onGetCommonProblems, question, listOf);
      this.setState({ datas: list.map(({ id, question }) => ({ id: String(id), question })) });
    } catch (failure) {
      if (!this.isClosed) tellFailure(failure);
    }
  }
}
