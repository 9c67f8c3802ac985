import { ConsoleLog } from './ConsoleLog';
import { randomUuid } from './randomUuid';

/** Names one cloud request, so that the cloud's log and the app's can be laid side by side. */
export function newRequestId(): string {
  const id = randomUuid();
  ConsoleLog._onConsoleLog('EncrypUtils', `requestID:${id}`);
  return id;
}
