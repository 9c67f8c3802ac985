import type { EventSubscription } from './events';
import { phone } from './phone';

type BackHandler = () => boolean | undefined;

const handlers: BackHandler[] = [];

/** Call the newest handler first: an open dialog or sheet, then the current screen, then the navigator. */
phone.onBackKey(() => {
  for (const handler of [...handlers].reverse()) {
    if (handler()) return true;
  }
  return false;
});

/** Adds a handler for the phone's back key. If it returns true, older handlers aren't called. */
export function onBackKey(handler: BackHandler): EventSubscription {
  handlers.push(handler);
  return {
    remove: () => {
      const index = handlers.indexOf(handler);
      if (index >= 0) handlers.splice(index, 1);
    },
  };
}
