/**
 * Returns the file name in a URL. Returns undefined if it isn't a valid name, or if it could lead to another folder.
 */
export function getFileNameFromUrl(url: string): string | undefined {
  try {
    const name = decodeURIComponent(new URL(url).pathname.split('/').pop() ?? '');
    return /^\.{0,2}$|[/\\\0]/.test(name) ? undefined : name;
  } catch {
    return undefined;
  }
}
