import { buildSettings } from '../../platform/buildSettings';
import { getCloudUrl } from '../../platform/cloudUrls';
import { ThemeType } from '../theme/enumerations';

/** Outside pages come over https. A build for the local cloud gets its pages from there, too. */
export function isAllowedUrl(url: string): boolean {
  const { websiteHost, supportHost } = buildSettings;
  return ['https:/', ...[websiteHost, supportHost].map(getCloudUrl)].some((baseUrl) =>
    url.startsWith(`${baseUrl}/`),
  );
}

/** The maker's pages, and those that came with the app, look as the app does: that need not be as the phone does. */
export const addThemeToUrl = (themeId: string, url: string) =>
  `${url}#${themeId === ThemeType.dark ? 'dark' : 'light'}`;
