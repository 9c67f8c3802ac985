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
    /** The result that the screen shows. Undefined until the first response. After a failure, it has no data. */
    let shownResult: { data?: Data } | undefined;
    const repeat = () => {
      const requestNumber = ++this.requestCount;
      const isLatest = () => requestNumber === this.requestCount && !this.screen.isUnmounted;
      /** Whether the screen still has no data. Then it also uses the response to a request that was repeated since. */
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
