import { useEffect, useState } from 'react';
import { FileStore } from '../../platform/FileStore';

/**
 * Returns the URL with which an `Image` can show a file. Browsers can't show the app's files directly, so this creates
 * a temporary URL.
 */
export function useImageUri(path: string | undefined): string | undefined {
  const [loadedImage, setLoadedImage] = useState<{ path: string; uri: string }>();
  const isFile = path?.startsWith('/') ?? false;
  useEffect(() => {
    if (!path || !isFile) return;
    let objectUrl: string | undefined;
    let isCancelled = false;
    const showImage = (bytes: Uint8Array) => {
      if (isCancelled) return;
      objectUrl = URL.createObjectURL(new Blob([Uint8Array.from(bytes)]));
      setLoadedImage({ path, uri: objectUrl });
    };
    FileStore.readBytes(path).then(showImage, () => {});
    return () => {
      isCancelled = true;
      if (objectUrl) URL.revokeObjectURL(objectUrl);
    };
  }, [path, isFile]);
  if (!isFile) return path;
  return loadedImage?.path === path ? loadedImage?.uri : undefined;
}
