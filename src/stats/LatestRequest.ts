import type { ScreenModel } from '../platform/ScreenModel';
import { systemServices } from '../platform/systemServices';

interface ResultHandlers<Data> {
  onSuccess: (data: Data) => void;
  onFailure?: () => void;
}

/**
 * Requests what the user has selected last. Repeats the request after each upload of records and when the network
 * returns.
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
    /** Whether the cloud has responded. The first response counts. After that, only the latest one does. */
    let hasResult = false;
    const isOutdated = () => this.repeat !== repeat || this.screen.isUnmounted;
    const request = (onRequestFailure?: () => void) => {
      const response = sendRequest();
      latestResponse = response;
      response.then(
        (data) => {
          if (isOutdated() || (hasResult && (response !== latestResponse || data === undefined))) return;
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
