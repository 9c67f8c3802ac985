/*
 * Gives an `Image` an object URL for a path that starts with a slash and passes other values
 * through unchanged, with one effect both creating and revoking that URL.
 */
import { useEffect, useState } from 'react';
import { FileStore } from '../../platform/FileStore';

/** Browsers draw only what has an address of theirs, which the app's own files lack. */
export function usePictureAddress(path: string | undefined): string | undefined {
  const [shown, setShown] = useState<{ path: string; address: string }>();
  const isFile = path?.startsWith('/') ?? false;
  useEffect(() => {
    if (!path || !isFile) return;
    let address: string | undefined;
    let isGone = false;
    const show = (bytes: Uint8Array) => {
      if (isGone) return;
      address = URL.createObjectURL(new Blob([Uint8Array.from(bytes)]));
      setShown({ path, address });
    };
    FileStore.readBytes(path).then(show, () => {});
    return () => {
      isGone = true;
      if (address) URL.revokeObjectURL(address);
    };
  }, [path, isFile]);
  if (!isFile) return path;
  // After a path change the state still holds the previous picture's revoked address, so the paths
  // must match.
  return shown?.path === path ? shown?.address : undefined;
}
