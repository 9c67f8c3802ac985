import { NotFoundError } from '../../platform/storage/RecordStore';

/** Only a store that answers has none. Taken for empty, a record that can't be read would be written over. */
export function ignoreNotFound<Data>(recordPromise: Promise<Data>): Promise<Data | undefined> {
  return recordPromise.catch((error) => {
    if (error instanceof NotFoundError) return undefined;
    throw error;
  });
}
