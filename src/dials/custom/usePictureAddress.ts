import { addressOfPath } from '../../platform/storage/fileAddress';

/** Where an `Image` finds a picture that the user has picked. */
export function usePictureAddress(path: string | undefined): string | undefined {
  return path && addressOfPath(path);
}
