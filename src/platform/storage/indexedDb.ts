import { withTimeout } from '../withTimeout';
import { once } from './once';

/** Some browsers never say that they won't open one. */
const OPEN_TIMEOUT_MS = 5000;

/** Where browsers keep what is no text: the key of private records, and files. */
export const openDatabase = once(() => {
  const openRequest = indexedDB.open('qiv-watch', 1);
  openRequest.onupgradeneeded = () => {
    openRequest.result.createObjectStore('keys');
    openRequest.result.createObjectStore('files');
  };
  return withTimeout(OPEN_TIMEOUT_MS, waitForRequest(openRequest));
});

export function waitForRequest<Result>(idbRequest: IDBRequest<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    idbRequest.onsuccess = () => resolve(idbRequest.result);
    idbRequest.onerror = () => reject(idbRequest.error);
  });
}

/** Waits until what was changed is kept. That the disk is full shows only now, after each request has succeeded. */
export function waitForCommit({ transaction }: IDBObjectStore): Promise<void> {
  return new Promise((resolve, reject) => {
    transaction.oncomplete = () => resolve();
    transaction.onabort = () => reject(transaction.error ?? new Error('The change was taken back.'));
  });
}
