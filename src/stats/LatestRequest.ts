import { isDeepEqual } from '../platform/isDeepEqual';
import type { ScreenModel } from '../platform/ScreenModel';
import { systemServices } from '../platform/systemServices';

interface ResultHandlers<Data> {
  /** Called with newer data. If `isRepeated` is true, the app has repeated the request by itself: show no message. */
  onSuccess: (data: Data, isRepeated: boolean) => void;
  onFailure?: () => void;
}

/**
 * Requests what the user has selected last. Repeats the request after each upload of records and when the network
 * returns. A user who quickly moves on must not see the result of an earlier selection.
 */
export class LatestRequest {
  constructor(private readonly screen: Pick<ScreenModel<object>, 'isUnmounted' | 'listen' | 'addCleanup'>) {
    screen.listen('RecordsUploaded', () => this.repeat());
    const subscription = systemServices.onBackOnline(() => this.repeat());
    screen.addCleanup(() => subscription.remove());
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
      sendRequest().then(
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
