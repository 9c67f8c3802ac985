import type { ScreenModel } from '../platform/ScreenModel';
import { systemServices } from '../platform/systemServices';

interface ResultHandlers<Data> {
  onSuccess: (data: Data) => void;
  onFailure?: () => void;
}

/**
 * Requests what the user has selected last. Repeats the request after each upload of records and when the network
 * returns. Only the response to the latest request counts.
 */
export class LatestRequest {
  private latestResponse?: Promise<unknown>;

  constructor(private readonly screen: Pick<ScreenModel<object>, 'isUnmounted' | 'listen' | 'addCleanup'>) {
    screen.listen('RecordsUploaded', () => this.repeat());
    const subscription = systemServices.onBackOnline(() => this.repeat());
    screen.addCleanup(() => subscription.remove());
  }

  /** Sends the latest request again, because there may be new data. */
  repeat = (): void => {};

  /** Sends a request for what the user has just selected. */
  send<Data>(sendRequest: () => Promise<Data>, { onSuccess, onFailure }: ResultHandlers<Data>): void {
    /** Whether the cloud has responded. After that, the screen changes only if there is newer data. */
    let hasResult = false;
    this.repeat = () => {
      const response = sendRequest();
      this.latestResponse = response;
      const isOutdated = () => this.latestResponse !== response || this.screen.isUnmounted;
      response.then(
        (data) => {
          if (isOutdated() || (hasResult && data === undefined)) return;
          hasResult = true;
          onSuccess(data);
        },
        () => {
          if (!isOutdated() && !hasResult) onFailure?.();
        },
      );
    };
    this.repeat();
  }
}
