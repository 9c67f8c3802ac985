import type { ScreenModel } from '../platform/ScreenModel';
import { LostRequestRetry } from './LostRequestRetry';

interface ResultHandlers<Data> {
  onSuccess: (data: Data) => void;
  onFailure?: () => void;
}

/**
 * Passes on only the result of the latest request. A user who quickly moves on must not see the result of an earlier
 * request. If a request was lost before the network returned, it's sent once more.
 */
export class LatestRequest {
  private requestCount = 0;
  private readonly retry: LostRequestRetry;

  constructor(private readonly screen: Pick<ScreenModel<object>, 'isUnmounted' | 'addCleanup'>) {
    this.retry = new LostRequestRetry(screen);
  }

  handle<Data>(sendRequest: () => Promise<Data>, { onSuccess, onFailure }: ResultHandlers<Data>): void {
    const requestNumber = ++this.requestCount;
    const isLatest = () => requestNumber === this.requestCount && !this.screen.isUnmounted;
    void this.retry.send(sendRequest, isLatest).then(
      (data) => isLatest() && onSuccess(data),
      () => isLatest() && onFailure?.(),
    );
  }
}
