import { pathToUri } from '../../platform/storage/fileUris';

/** Returns the URI with which an `Image` can show a file. */
export function useImageUri(path: string | undefined): string | undefined {
  return path && pathToUri(path);
}
