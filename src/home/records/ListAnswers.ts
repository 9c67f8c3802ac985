interface Question {
  /** The day on which it was asked. */
  day: string;
  end: Promise<void>;
  outcome?: 'answered' | 'failed';
  /** This question or one before it was answered. */
  isKnown: boolean;
}

interface Listener<Answer> {
  /** `isNewest` is false while the answer to a later question is still on its way. */
  onAnswer: (answer: Answer, isNewest: boolean) => void;
  onFailure: () => void;
}

/** Knows which lists the cloud has answered. No answer counts after a newer one, nor those of another day. */
export class ListAnswers<Name> {
  /** Whose answers still count, the newest last. */
  private readonly questions = new Map<Name, Question[]>();

  ask<Answer>(name: Name, day: string, answer: Promise<Answer>, listener: Listener<Answer>): void {
    const question: Question = {
      day,
      isKnown: this.newest(name)?.isKnown ?? false,
      end: answer.then(
        (data) => {
          question.outcome = 'answered';
          question.isKnown = true;
          const counting = this.questions.get(name) ?? [];
          const place = counting.indexOf(question);
          if (place < 0) return;
          this.questions.set(name, counting.slice(place));
          listener.onAnswer(data, this.newest(name) === question);
        },
        () => {
          question.outcome = 'failed';
          if (this.newest(name) === question) listener.onFailure();
        },
      ),
    };
    const isOpen = (earlier: Question) => earlier.day === day && earlier.outcome === undefined;
    this.questions.set(name, [...(this.questions.get(name) ?? []).filter(isOpen), question]);
  }

  private newest(name: Name): Question | undefined {
    return this.questions.get(name)?.at(-1);
  }

  /** Whether nobody has told it on this day, and nobody is about to. */
  isMissing(name: Name, day: string): boolean {
    const question = this.newest(name);
    return question?.day !== day || question.outcome === 'failed';
  }

  isUnderWay(name: Name): boolean {
    const question = this.newest(name);
    return question !== undefined && question.outcome === undefined;
  }

  /** Whether its very first answer is on its way. */
  isAwaited(name: Name): boolean {
    return this.isUnderWay(name) && !this.newest(name)?.isKnown;
  }

  /** Resolves with the newest answer, or without one if that has failed. */
  async whenAnswered(name: Name): Promise<void> {
    let question: Question | undefined;
    while (question !== this.newest(name)) {
      question = this.newest(name);
      await question?.end;
    }
  }

  /** What was asked until now is of no interest any more. */
  forget(): void {
    this.questions.clear();
  }
}
