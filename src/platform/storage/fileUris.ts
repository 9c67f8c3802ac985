const SCHEME = 'file://';

/** Converts a file URI to a path, which the app and its native modules use. Any other text is returned unchanged. */
export function uriToPath(uri: string): string {
  return uri.startsWith(SCHEME) ? decodeURIComponent(uri.slice(SCHEME.length)) : uri;
}

/** Converts a path to a file URI, which React Native and Expo need. */
export function pathToUri(path: string): string {
  return path.startsWith('/') ? SCHEME + encodeURI(path).replace(/[?#]/g, encodeURIComponent) : path;
}
