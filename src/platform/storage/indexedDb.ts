import { withTimeout } from '../withTimeout';
import { once } from './once';

/** Some browsers never say that they won't open one. */
const OPENING_MS = 5000;

/** Where browsers keep what is no text: the key of private records, and files. */
export const openDatabase = once(() => {
  const opening = indexedDB.open('qiv-watch', 1);
  opening.onupgradeneeded = () => {
    opening.result.createObjectStore('keys');
    opening.result.createObjectStore('files');
  };
  return withTimeout(OPENING_MS, request(opening));
});

export function request<Result>(pending: IDBRequest<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    pending.onsuccess = () => resolve(pending.result);
    pending.onerror = () => reject(pending.error);
  });
}

/** Waits until what was changed is kept. That the disk is full shows only now, after each request has succeeded. */
export function kept({ transaction }: IDBObjectStore): Promise<void> {
  return new Promise((resolve, reject) => {
    transaction.oncomplete = () => resolve();
    transaction.onabort = () => reject(transaction.error ?? new Error('The change was taken back.'));
  });
}
