import { pathToUri } from '../../platform/storage/fileUris';

/** Where an `Image` finds a picture that the user has picked. */
export function useImageUri(path: string | undefined): string | undefined {
  return path && pathToUri(path);
}
