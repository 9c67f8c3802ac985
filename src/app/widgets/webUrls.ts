import { buildSettings } from '../../platform/buildSettings';
import { hostToUrl } from '../../platform/cloudUrls';
import { ThemeType } from '../theme/enumerations';

/** Whether the app may open a web page. It must use https, or come from the cloud that this build uses. */
export function isAllowedUrl(url: string): boolean {
  const { websiteHost, supportHost } = buildSettings;
  return ['https:/', ...[websiteHost, supportHost].map(hostToUrl)].some((baseUrl) =>
    url.startsWith(`${baseUrl}/`),
  );
}

/** Returns the host and port of a web page. Undefined if the URL has none, as in "about:blank". */
export const getHost = (url: string): string | undefined => url.split('/')[2];

/**
 * Adds the app's theme to the URL of a page that comes from the manufacturer or is included in the app. Otherwise the
 * page would use the phone's theme.
 */
export const addThemeToUrl = (themeId: string, url: string) =>
  `${url}#${themeId === ThemeType.dark ? 'dark' : 'light'}`;
