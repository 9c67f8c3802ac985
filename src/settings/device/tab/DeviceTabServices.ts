import type { AccountWatches } from './AccountWatches';
import type { SettingsList } from './SettingsList';
import type { WatchConnector } from './WatchConnector';
import type { WatchInfo } from './WatchInfo';
import type { WatchRemoval } from './WatchRemoval';

/**
 * The services that make up the device tab. Each gets the `DeviceScreenBase` and the services that it uses. Don't use
 * these in a constructor, because some may not exist yet.
 */
export interface DeviceTabServices {
  readonly watches: AccountWatches;
  readonly watchInfo: WatchInfo;
  readonly connector: WatchConnector;
  readonly removal: WatchRemoval;
  readonly settings: SettingsList;
}
