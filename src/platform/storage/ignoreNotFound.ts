import { NotFoundError } from './RecordStore';

/**
 * Resolves to undefined if nothing is stored. Other errors are thrown: if an unreadable record counted as missing, it
 * would be overwritten.
 */
export function ignoreNotFound<Data>(recordPromise: Promise<Data>): Promise<Data | undefined> {
  return recordPromise.catch((error) => {
    if (error instanceof NotFoundError) return undefined;
    throw error;
  });
}
