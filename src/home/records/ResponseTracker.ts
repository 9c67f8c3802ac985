interface TrackedRequest {
  /** The day of the request. */
  date: string;
  settledPromise: Promise<void>;
  outcome?: 'succeeded' | 'failed';
  /** Whether this request or an earlier one has succeeded. */
  hasResponse: boolean;
}

interface ResponseHandlers<Response> {
  /** `isLatest` is false while a later request is still pending. */
  onResponse: (response: Response, isLatest: boolean) => void;
  onFailure: () => void;
}

/**
 * Tracks requests by name. Ignores a response if a later request has already succeeded, or if the request was made on
 * another day.
 */
export class ResponseTracker<Name> {
  /** Requests whose responses still count, the latest one last. */
  private readonly requests = new Map<Name, TrackedRequest[]>();

  track<Response>(
    name: Name,
    date: string,
    responsePromise: Promise<Response>,
    handlers: ResponseHandlers<Response>,
  ): void {
    const request: TrackedRequest = {
      date,
      hasResponse: this.getLatestRequest(name)?.hasResponse ?? false,
      settledPromise: responsePromise.then(
        (data) => {
          request.outcome = 'succeeded';
          request.hasResponse = true;
          const relevantRequests = this.requests.get(name) ?? [];
          if (!relevantRequests.includes(request)) return;
          this.requests.set(name, relevantRequests.slice(relevantRequests.indexOf(request)));
          handlers.onResponse(data, this.getLatestRequest(name) === request);
        },
        () => {
          request.outcome = 'failed';
          if (this.getLatestRequest(name) === request) handlers.onFailure();
        },
      ),
    };
    const isPendingFromToday = (earlierRequest: TrackedRequest) =>
      earlierRequest.date === date && earlierRequest.outcome === undefined;
    this.requests.set(name, [...(this.requests.get(name) ?? []).filter(isPendingFromToday), request]);
  }

  private getLatestRequest(name: Name): TrackedRequest | undefined {
    return this.requests.get(name)?.at(-1);
  }

  /** Whether there is no successful or pending request from this day. */
  isResponseMissing(name: Name, date: string): boolean {
    const request = this.getLatestRequest(name);
    return request?.date !== date || request.outcome === 'failed';
  }

  isResponsePending(name: Name): boolean {
    const request = this.getLatestRequest(name);
    return request !== undefined && request.outcome === undefined;
  }

  /** Whether the first response is still pending. */
  isFirstResponsePending(name: Name): boolean {
    return this.isResponsePending(name) && !this.getLatestRequest(name)?.hasResponse;
  }

  /** Resolves when the latest request has succeeded or failed. */
  async waitForLatestResponse(name: Name): Promise<void> {
    let request: TrackedRequest | undefined;
    while (request !== this.getLatestRequest(name)) {
      request = this.getLatestRequest(name);
      await request?.settledPromise;
    }
  }

  /** Ignores the responses to all previous requests. */
  clear(): void {
    this.requests.clear();
  }
}
