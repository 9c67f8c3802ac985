import { withTimeout } from '../withTimeout';
import { once } from './once';

/** Some browsers don't report an error if the database can't be opened. */
const OPEN_TIMEOUT_MS = 5000;

/** Opens the browser's database. It contains files, and the key of the encrypted records. */
export const openDatabase = once(() => {
  const openRequest = indexedDB.open('qiv-watch', 1);
  openRequest.onupgradeneeded = () => {
    openRequest.result.createObjectStore('keys');
    openRequest.result.createObjectStore('files');
  };
  return withTimeout(OPEN_TIMEOUT_MS, waitForRequest(openRequest));
});

/** Returns the result of a database request as a promise. */
export function waitForRequest<Result>(idbRequest: IDBRequest<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    idbRequest.onsuccess = () => resolve(idbRequest.result);
    idbRequest.onerror = () => reject(idbRequest.error);
  });
}

/**
 * Waits until all changes are saved. An error such as a full disk is only reported now, after the single requests have
 * succeeded.
 */
export function waitForCommit({ transaction }: IDBObjectStore): Promise<void> {
  return new Promise((resolve, reject) => {
    transaction.oncomplete = () => resolve();
    transaction.onabort = () => reject(transaction.error ?? new Error('The transaction was aborted.'));
  });
}
