import { Linking } from 'react-native';

/** Opens a URL in the browser or in another app. Does nothing if no app can open it. */
export function openUrl(url: string): void {
  void Linking.canOpenURL(url)
    .then((canOpen) => (canOpen ? Linking.openURL(url) : undefined))
    .catch(() => {});
}
