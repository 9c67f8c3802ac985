import type { ScreenModel } from '../platform/ScreenModel';

interface Listener<Answer> {
  onAnswer: (answer: Answer) => void;
  onFailure?: () => void;
}

/** Lets a page hear of the newest of its questions only: who steps on quickly must not see an older answer. */
export class NewestAnswer {
  private questions = 0;

  constructor(private readonly screen: Pick<ScreenModel<object>, 'isUnmounted'>) {}

  ask<Answer>(answer: Promise<Answer>, { onAnswer, onFailure }: Listener<Answer>): void {
    const question = ++this.questions;
    const ifNewest = (tell: () => void) => {
      if (question === this.questions && !this.screen.isUnmounted) tell();
    };
    void answer.then(
      (data) => ifNewest(() => onAnswer(data)),
      () => ifNewest(() => onFailure?.()),
    );
  }
}
