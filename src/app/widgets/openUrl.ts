import { Linking } from 'react-native';
import { TouchFilter } from './TouchFilter';

/**
 * Opens a URL in the browser or in another app. Does nothing if no app can open it. Ignores the second tap of a double
 * tap.
 */
export function openUrl(url: string): void {
  if (!TouchFilter.filter(1000, url)) return;
  void Linking.canOpenURL(url)
    .then((canOpen) => (canOpen ? Linking.openURL(url) : undefined))
    .catch(() => {});
}
