import type { InstalledAppInfo } from './SystemServices';

/**
 * Android: names the apps whose notices the watch can show. A phone project links it as "InstalledApps", and its manifest
 * asks for `android.permission.QUERY_ALL_PACKAGES`, without which the system hides other apps.
 */
export interface InstalledAppsModule {
  /** Those that did not come with the phone. */
  installedApps(): Promise<InstalledAppInfo[]>;
}
