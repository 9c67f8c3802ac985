import type { InstalledAppInfo } from './SystemServices';

/**
 * Android: names the apps whose notices the watch can show. A phone project links it as "InstalledApps". The system shows
 * it only the apps that the manifest asks for: `<queries>` with the intent MAIN and LAUNCHER does for all that a user can
 * open. Google's store refuses `android.permission.QUERY_ALL_PACKAGES`.
 */
export interface InstalledAppsModule {
  /** Those that did not come with the phone. */
  installedApps(): Promise<InstalledAppInfo[]>;
}
