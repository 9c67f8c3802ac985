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
  private isRunning = false;
  /** Whether the request will be repeated when it has ended, because its result may be outdated. */
  isRepeatPending = false;
  private repeatNow = () => {};
  private readonly retry: LostRequestRetry;

  constructor(private readonly screen: Pick<ScreenModel<object>, 'isUnmounted' | 'addCleanup'>) {
    this.retry = new LostRequestRetry(screen);
  }

  /** Sends a request. `sendRequest` is called with true when the request is repeated. */
  handle<Data>(
    sendRequest: (isRepeated: boolean) => Promise<Data>,
    { onSuccess, onFailure }: ResultHandlers<Data>,
  ): void {
    this.repeatNow = () => this.send(() => sendRequest(true), { onSuccess });
    this.send(() => sendRequest(false), { onSuccess, onFailure });
  }

  /**
   * Sends the latest request again and ignores a failure, so that the previous data stays. If a request is running, its
   * result comes first. Otherwise, frequent calls could keep a slow connection from ever showing a result.
   */
  repeat(): void {
    if (this.isRunning) this.isRepeatPending = true;
    else this.repeatNow();
  }

  private send<Data>(sendRequest: () => Promise<Data>, { onSuccess, onFailure }: ResultHandlers<Data>): void {
    const requestNumber = ++this.requestCount;
    const isLatest = () => requestNumber === this.requestCount && !this.screen.isUnmounted;
    const finish = (passOnResult: () => void) => {
      if (!isLatest()) return;
      this.isRunning = false;
      passOnResult();
      if (this.isRepeatPending) this.repeatNow();
    };
    this.isRunning = true;
    this.isRepeatPending = false;
    void this.retry.send(sendRequest, isLatest).then(
      (data) => finish(() => onSuccess(data)),
      () => finish(() => onFailure?.()),
    );
  }
}
