import type { ScreenModel } from '../platform/ScreenModel';

interface ResultHandlers<Data> {
  onSuccess: (data: Data) => void;
  onFailure?: () => void;
}

/**
 * Passes on only the result of the latest request. A user who quickly moves on must not see the result of an earlier
 * request.
 */
export class LatestRequest {
  private requestCount = 0;

  constructor(private readonly screen: Pick<ScreenModel<object>, 'isUnmounted'>) {}

  handle<Data>(requestPromise: Promise<Data>, { onSuccess, onFailure }: ResultHandlers<Data>): void {
    const requestNumber = ++this.requestCount;
    const runIfLatest = (handler: () => void) => {
      if (requestNumber === this.requestCount && !this.screen.isUnmounted) handler();
    };
    void requestPromise.then(
      (data) => runIfLatest(() => onSuccess(data)),
      () => runIfLatest(() => onFailure?.()),
    );
  }
}
