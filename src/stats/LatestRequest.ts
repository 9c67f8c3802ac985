import { isDeepEqual } from '../platform/isDeepEqual';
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

  /**
   * Sends the latest request again, because there may be new data. If there is none, or if the request fails, the
   * screen doesn't change.
   */
  repeat = (): void => {};

  handle<Data>(sendRequest: () => Promise<Data>, { onSuccess, onFailure }: ResultHandlers<Data>): void {
    /** What the screen shows. Undefined until the first response, and without data after a failure. */
    let shownResult: { data?: Data } | undefined;
    const repeat = () => {
      const requestNumber = ++this.requestCount;
      const isLatest = () => requestNumber === this.requestCount && !this.screen.isUnmounted;
      /** Whether the screen is still waiting for its first data. It doesn't have to wait for a repeated request. */
      const isDataMissing = () =>
        this.repeat === repeat && !this.screen.isUnmounted && shownResult?.data === undefined;
      void this.retry.send(sendRequest, isLatest).then(
        (data) => {
          const isNeeded = isLatest() || (data !== undefined && isDataMissing());
          if (!isNeeded || isDeepEqual(shownResult, { data })) return;
          shownResult = { data };
          onSuccess(data);
        },
        () => {
          if (!isLatest() || shownResult) return;
          shownResult = {};
          onFailure?.();
        },
      );
    };
    this.repeat = repeat;
    repeat();
  }
}
