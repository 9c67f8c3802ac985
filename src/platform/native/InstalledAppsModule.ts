import type { InstalledAppInfo } from './SystemServices';

/**
 * Lists the apps on an Android phone whose notifications the watch can show. It's installed in the phone project as
 * "InstalledApps". Android only lists apps that the manifest asks for. `<queries>` with the intent MAIN and LAUNCHER
 * includes all apps that a user can open. Google's store rejects apps with `android.permission.QUERY_ALL_PACKAGES`.
 */
export interface InstalledAppsModule {
  /** Returns the apps that weren't preinstalled. */
  installedApps(): Promise<InstalledAppInfo[]>;
}
