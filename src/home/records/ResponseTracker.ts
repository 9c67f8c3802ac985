interface TrackedRequest {
  /** The day on which it was asked. */
  date: string;
  settledPromise: Promise<void>;
  outcome?: 'succeeded' | 'failed';
  /** This question or one before it was answered. */
  hasResponse: boolean;
}

interface ResponseHandlers<Response> {
  /** `isNewest` is false while the answer to a later question is still on its way. */
  onResponse: (response: Response, isLatest: boolean) => void;
  onFailure: () => void;
}

/** Knows which lists the cloud has answered. No answer counts after a newer one, nor those of another day. */
export class ResponseTracker<Name> {
  /** Whose answers still count, the newest last. */
  private readonly requests = new Map<Name, TrackedRequest[]>();

  track<Response>(
    name: Name,
    date: string,
    responsePromise: Promise<Response>,
    handlers: ResponseHandlers<Response>,
  ): void {
    const request: TrackedRequest = {
      date,
      hasResponse: this.getLatest(name)?.hasResponse ?? false,
      settledPromise: responsePromise.then(
        (data) => {
          request.outcome = 'succeeded';
          request.hasResponse = true;
          const relevantRequests = this.requests.get(name) ?? [];
          const index = relevantRequests.indexOf(request);
          if (index < 0) return;
          this.requests.set(name, relevantRequests.slice(index));
          handlers.onResponse(data, this.getLatest(name) === request);
        },
        () => {
          request.outcome = 'failed';
          if (this.getLatest(name) === request) handlers.onFailure();
        },
      ),
    };
    const isPendingFromToday = (earlierRequest: TrackedRequest) =>
      earlierRequest.date === date && earlierRequest.outcome === undefined;
    this.requests.set(name, [...(this.requests.get(name) ?? []).filter(isPendingFromToday), request]);
  }

  private getLatest(name: Name): TrackedRequest | undefined {
    return this.requests.get(name)?.at(-1);
  }

  /** Whether nobody has told it on this day, and nobody is about to. */
  isMissing(name: Name, date: string): boolean {
    const request = this.getLatest(name);
    return request?.date !== date || request.outcome === 'failed';
  }

  isPending(name: Name): boolean {
    const request = this.getLatest(name);
    return request !== undefined && request.outcome === undefined;
  }

  /** Whether its very first answer is on its way. */
  isFirstPending(name: Name): boolean {
    return this.isPending(name) && !this.getLatest(name)?.hasResponse;
  }

  /** Resolves with the newest answer, or without one if that has failed. */
  async waitForLatest(name: Name): Promise<void> {
    let request: TrackedRequest | undefined;
    while (request !== this.getLatest(name)) {
      request = this.getLatest(name);
      await request?.settledPromise;
    }
  }

  /** What was asked until now is of no interest any more. */
  clear(): void {
    this.requests.clear();
  }
}
