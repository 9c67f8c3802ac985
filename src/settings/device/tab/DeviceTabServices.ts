import type { AccountWatches } from './AccountWatches';
import type { SettingsList } from './SettingsList';
import type { WatchConnector } from './WatchConnector';
import type { WatchInfo } from './WatchInfo';
import type { WatchRemoval } from './WatchRemoval';

/**
 * The device tab is one object made of parts. Each is built with the `DeviceCore` and the siblings it calls, which
 * stand once all of them are built.
 */
export interface DeviceTabServices {
  readonly watches: AccountWatches;
  readonly watchInfo: WatchInfo;
  readonly connector: WatchConnector;
  readonly removal: WatchRemoval;
  readonly settings: SettingsList;
}
