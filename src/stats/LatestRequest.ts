import { isDeepEqual } from '../platform/isDeepEqual';
import type { ScreenModel } from '../platform/ScreenModel';
import { LostRequestRetry } from './LostRequestRetry';

interface ResultHandlers<Data> {
  /** Called with newer data. If `isRepeated` is true, the user isn't waiting for it, so show no message. */
  onSuccess: (data: Data, isRepeated: boolean) => void;
  onFailure?: () => void;
}

/**
 * Passes on only the results of the latest request and its repetitions. A user who quickly moves on must not see the
 * result of an earlier request.
 */
export class LatestRequest {
  private readonly retry: LostRequestRetry;

  constructor(private readonly screen: Pick<ScreenModel<object>, 'isUnmounted' | 'addCleanup'>) {
    this.retry = new LostRequestRetry(screen);
  }

  /**
   * Sends the latest request again, because there may be new data. If there is none, or if the request fails, the
   * screen doesn't change.
   */
  repeat = (): void => {};

  /** Sends a request for what the user has just selected. */
  handle<Data>(sendRequest: () => Promise<Data>, { onSuccess, onFailure }: ResultHandlers<Data>): void {
    let requestCount = 0;
    /** Number of the request whose data the screen shows. 0 if there is none yet. */
    let shownNumber = 0;
    let shownData: Data | undefined;
    const repeat = () => {
      const requestNumber = ++requestCount;
      const isRepeated = requestNumber > 1;
      const isOutdated = () =>
        this.repeat !== repeat || this.screen.isUnmounted || requestNumber < shownNumber;
      void this.retry
        .send(sendRequest, () => !isOutdated())
        .then(
          (data) => {
            if (isOutdated() || (data === undefined && shownNumber > 0)) return;
            shownNumber = requestNumber;
            if (data !== undefined && isDeepEqual(data, shownData)) return;
            shownData = data;
            onSuccess(data, isRepeated);
          },
          () => {
            if (!isRepeated && !isOutdated()) onFailure?.();
          },
        );
    };
    this.repeat = repeat;
    repeat();
  }
}
