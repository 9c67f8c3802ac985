import type { EventSubscription } from './events';
import { phone } from './phone';

type BackKeyHandler = () => boolean | undefined;

const handlers: BackKeyHandler[] = [];

/** Call the newest handler first: an open dialog or sheet, then the current screen, then the navigator. */
phone.setBackKeyHandler(() => {
  for (const handler of [...handlers].reverse()) {
    if (handler()) return true;
  }
  return false;
});

/** Adds a handler for the phone's back key. If it returns true, older handlers aren't called. */
export function onBackKey(handler: BackKeyHandler): EventSubscription {
  handlers.push(handler);
  return {
    remove: () => {
      const index = handlers.indexOf(handler);
      if (index >= 0) handlers.splice(index, 1);
    },
  };
}
