/** The name under which a file from this address may be kept; nothing for one that would be no name. */
export function getFileNameFromUrl(url: string): string | undefined {
  try {
    const name = decodeURIComponent(new URL(url).pathname.split('/').pop() ?? '');
    return /^\.{0,2}$|[/\\\0]/.test(name) ? undefined : name;
  } catch {
    return undefined;
  }
}
