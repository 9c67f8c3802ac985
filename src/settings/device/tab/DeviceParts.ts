import type { BoundWatches } from './BoundWatches';
import type { Reconnecting } from './Reconnecting';
import type { SettingsList } from './SettingsList';
import type { Unbinding } from './Unbinding';
import type { WatchFacts } from './WatchFacts';

/**
 * The device tab is one object made of parts. Each is built with the `DeviceCore` and the siblings it calls, which
 * stand once all of them are built.
 */
export interface DeviceParts {
  readonly watches: BoundWatches;
  readonly facts: WatchFacts;
  readonly reconnecting: Reconnecting;
  readonly unbinding: Unbinding;
  readonly settings: SettingsList;
}
