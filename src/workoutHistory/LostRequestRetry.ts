import type { ScreenModel } from '../platform/ScreenModel';
import { systemServices } from '../platform/systemServices';

/** Repeats a screen's requests that were probably lost, because the network has returned while they were running. */
export class LostRequestRetry {
  private isListening = false;
  /** How many times the network has returned. */
  private returnCount = 0;

  constructor(private readonly screen: Pick<ScreenModel<object>, 'isUnmounted' | 'addCleanup'>) {}

  /**
   * Sends a request. If it fails although the network has returned in the meantime, sends it once more, unless the
   * screen has been closed.
   */
  async send<Data>(sendRequest: () => Promise<Data>): Promise<Data> {
    this.listenForNetwork();
    const previousCount = this.returnCount;
    try {
      return await sendRequest();
    } catch (error) {
      if (this.returnCount === previousCount || this.screen.isUnmounted) throw error;
      return sendRequest();
    }
  }

  private listenForNetwork(): void {
    if (this.isListening) return;
    this.isListening = true;
    const subscription = systemServices.onBackOnline(() => {
      this.returnCount++;
    });
    this.screen.addCleanup(() => subscription.remove());
  }
}
