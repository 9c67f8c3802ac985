import { ConsoleLog } from './ConsoleLog';
import { createUuid } from './createUuid';

/** Names one cloud request, so that the cloud's log and the app's can be laid side by side. */
export function createRequestId(): string {
  const id = createUuid();
  ConsoleLog._onConsoleLog('EncrypUtils', `requestID:${id}`);
  return id;
}
