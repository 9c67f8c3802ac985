import type { ScreenModel } from '../platform/ScreenModel';
import { systemServices } from '../platform/systemServices';

interface ResultHandlers<Data> {
  onSuccess: (data: Data) => void;
  onFailure?: () => void;
}

/**
 * Passes on only the result of the latest request. A user who quickly moves on must not see the result of an earlier
 * request.
 */
export class LatestRequest {
  private requestCount = 0;
  private isListening = false;
  /** Whether the network has returned since the latest request was sent. */
  private isBackOnline = false;

  constructor(private readonly screen: Pick<ScreenModel<object>, 'isUnmounted' | 'addCleanup'>) {}

  /**
   * Sends a request. If it fails although the network has returned in the meantime, sends it once more, because it was
   * probably lost before.
   */
  handle<Data>(sendRequest: () => Promise<Data>, { onSuccess, onFailure }: ResultHandlers<Data>): void {
    const requestNumber = ++this.requestCount;
    const isLatest = () => requestNumber === this.requestCount && !this.screen.isUnmounted;
    this.listenForNetwork();
    this.isBackOnline = false;
    const resultPromise = sendRequest().catch((error) => {
      if (this.isBackOnline && isLatest()) return sendRequest();
      throw error;
    });
    void resultPromise.then(
      (data) => isLatest() && onSuccess(data),
      () => isLatest() && onFailure?.(),
    );
  }

  private listenForNetwork(): void {
    if (this.isListening) return;
    this.isListening = true;
    const subscription = systemServices.onBackOnline(() => {
      this.isBackOnline = true;
    });
    this.screen.addCleanup(() => subscription.remove());
  }
}
