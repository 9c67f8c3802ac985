interface Question {
  /** The day on which it was asked. */
  day: string;
  end: Promise<void>;
  outcome?: 'answered' | 'failed';
  /** This question or one before it was answered. */
  isKnown: boolean;
}

interface Listener<Answer> {
  onAnswer: (answer: Answer) => void;
  onFailure: () => void;
}

/** Knows which lists the cloud has answered. Only the newest answer of each counts. */
export class ListAnswers<Name> {
  private readonly questions = new Map<Name, Question>();

  ask<Answer>(name: Name, day: string, answer: Promise<Answer>, listener: Listener<Answer>): void {
    const end = (outcome: 'answered' | 'failed', tell: () => void) => {
      question.outcome = outcome;
      question.isKnown ||= outcome === 'answered';
      if (this.questions.get(name) === question) tell();
    };
    const question: Question = {
      day,
      isKnown: this.questions.get(name)?.isKnown ?? false,
      end: answer.then(
        (data) => end('answered', () => listener.onAnswer(data)),
        () => end('failed', listener.onFailure),
      ),
    };
    this.questions.set(name, question);
  }

  /** Whether nobody has told it on this day, and nobody is about to. */
  isMissing(name: Name, day: string): boolean {
    const question = this.questions.get(name);
    return question?.day !== day || question.outcome === 'failed';
  }

  isUnderWay(name: Name): boolean {
    const question = this.questions.get(name);
    return question !== undefined && question.outcome === undefined;
  }

  /** Whether its very first answer is on its way. */
  isAwaited(name: Name): boolean {
    return this.isUnderWay(name) && !this.questions.get(name)?.isKnown;
  }

  /** Resolves with the newest answer, or without one if that has failed. */
  async whenAnswered(name: Name): Promise<void> {
    let question: Question | undefined;
    while (question !== this.questions.get(name)) {
      question = this.questions.get(name);
      await question?.end;
    }
  }

  /** What was asked until now is of no interest any more. */
  forget(): void {
    this.questions.clear();
  }
}
