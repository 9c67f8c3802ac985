import type { ScreenModel } from '../platform/ScreenModel';
import { systemServices } from '../platform/systemServices';

interface ResultHandlers<Data> {
  onSuccess: (data: Data) => void;
  onFailure?: () => void;
}

/**
 * Requests what the user has selected last. Repeats the request after each upload of records, when the network returns,
 * and after a change of the time zone. Responses to earlier selections are ignored.
 */
export class LatestRequest {
  constructor(private readonly screen: Pick<ScreenModel<object>, 'isUnmounted' | 'listen' | 'addCleanup'>) {
    screen.listen('RecordsUploaded', () => this.repeat());
    screen.listen('TimeZoneUploaded', () => this.restart());
    const subscription = systemServices.onBackOnline(() => this.repeat());
    screen.addCleanup(() => subscription.remove());
  }

  /**
   * Sends the latest request again, because there may be new data. If there is none, or if the request fails, the
   * screen doesn't change.
   */
  repeat = (): void => {};

  /** Sends the latest request as a new one. So an empty result or a failure replaces the shown values, too. */
  private restart = (): void => {};

  /** Sends a request for what the user has just selected. */
  send<Data>(sendRequest: () => Promise<Data>, handlers: ResultHandlers<Data>): void {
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
          handlers.onSuccess(data);
        },
        () => {
          if (!isOutdated() && !hasResult) onRequestFailure?.();
        },
      );
    };
    const repeat = () => request();
    this.repeat = repeat;
    this.restart = () => this.send(sendRequest, handlers);
    request(handlers.onFailure);
  }
}
