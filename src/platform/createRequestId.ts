import { ConsoleLog } from './ConsoleLog';
import { createUuid } from './createUuid';

/** Creates the ID of a request. It's in both the app's and the cloud's log, so that their entries can be matched. */
export function createRequestId(): string {
  const id = createUuid();
  ConsoleLog._onConsoleLog('EncrypUtils', `requestID:${id}`);
  return id;
}
