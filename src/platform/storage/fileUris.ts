const SCHEME = 'file://';

/** Where a file lies, as the app and its native layer say it. What is no address of a file stays as it is. */
export function uriToPath(uri: string): string {
  return uri.startsWith(SCHEME) ? decodeURIComponent(uri.slice(SCHEME.length)) : uri;
}

/** The same as the toolkit wants it. */
export function pathToUri(path: string): string {
  return path.startsWith('/') ? SCHEME + encodeURI(path).replace(/[?#]/g, encodeURIComponent) : path;
}
