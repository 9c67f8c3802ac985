import { Linking } from 'react-native';

/** Opens a web page, or another app's, outside the app. A phone without anything to show it does nothing. */
export function openUrl(url: string): void {
  void Linking.canOpenURL(url)
    .then((canOpen) => (canOpen ? Linking.openURL(url) : undefined))
    .catch(() => {});
}
