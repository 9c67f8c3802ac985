import type { ScreenModel } from '../platform/ScreenModel';

interface ResultHandlers<Data> {
  onSuccess: (data: Data) => void;
  onFailure?: () => void;
}

/** Lets a page hear of the newest of its questions only: who steps on quickly must not see an older answer. */
export class LatestRequest {
  private requestCount = 0;

  constructor(private readonly screen: Pick<ScreenModel<object>, 'isUnmounted'>) {}

  handle<Data>(request: Promise<Data>, { onSuccess, onFailure }: ResultHandlers<Data>): void {
    const requestNumber = ++this.requestCount;
    const runIfLatest = (handler: () => void) => {
      if (requestNumber === this.requestCount && !this.screen.isUnmounted) handler();
    };
    void request.then(
      (data) => runIfLatest(() => onSuccess(data)),
      () => runIfLatest(() => onFailure?.()),
    );
  }
}
