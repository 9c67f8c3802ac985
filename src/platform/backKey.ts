import type { EventSubscription } from './events';
import { phone } from './phone';

type BackHandler = () => boolean | undefined;

const handlers: BackHandler[] = [];

/** Asked newest first: an open layer, the screen on top, the navigator. */
phone.onBackKey(() => {
  for (const handler of [...handlers].reverse()) {
    if (handler()) return true;
  }
  return false;
});

/** Listens to the phone's back key. A handler that answers true keeps the key from all older ones. */
export function onBackKey(handler: BackHandler): EventSubscription {
  handlers.push(handler);
  return {
    remove: () => {
      const index = handlers.indexOf(handler);
      if (index >= 0) handlers.splice(index, 1);
    },
  };
}
