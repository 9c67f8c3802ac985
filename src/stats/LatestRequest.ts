import type { ScreenModel } from '../platform/ScreenModel';
import { systemServices } from '../platform/systemServices';

interface ResultHandlers<Data> {
  onSuccess: (data: Data) => void;
  onFailure?: () => void;
}

/**
 * Requests what the user has selected last. Repeats the request after each upload of records and when the network
 * returns. Responses to earlier selections are ignored.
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
  send<Data>(sendRequest: () => Promise<Data>, { onSuccess, onFailure }: ResultHandlers<Data>): void {
    let latestResponse: Promise<Data> | undefined;
    /** Whether the screen shows a response. Until then, any response counts. After that, only the latest one does. */
    let hasResult = false;
    const isOutdated = () => this.repeat !== repeat || this.screen.isUnmounted;
    const request = (onRequestFailure?: () => void) => {
      const response = sendRequest();
      latestResponse = response;
      response.then(
        (data) => {
          const hasNewData = response === latestResponse && data !== undefined;
          if (isOutdated() || (hasResult && !hasNewData)) return;
          hasResult = true;
          onSuccess(data);
        },
        () => {
          if (!isOutdated() && !hasResult) onRequestFailure?.();
        },
      );
    };
    const repeat = () => request();
    this.repeat = repeat;
    request(onFailure);
  }
}
