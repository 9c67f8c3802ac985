import type { UnusedWatchOperations } from './unusedOperations';
import type { WatchConnectionOperations } from './watchConnection';
import type { WatchDataOperations } from './watchData';
import type { WatchFileOperations } from './watchFiles';
import type { WatchListOperations } from './watchLists';
import type { WatchNotificationOperations, WatchSettingOperations } from './watchSettings';
import type { WatchWorkoutOperations } from './watchWorkouts';

/**
 * Operations on the watch. `mac` is its MAC address in lower case, or empty for the connected watch. Settings are read
 * as a list of two-digit hexadecimal numbers. Switches are written as booleans.
 */
export interface RNIotDevicesManager
  extends WatchConnectionOperations,
    WatchDataOperations,
    WatchSettingOperations,
    WatchNotificationOperations,
    WatchFileOperations,
    WatchListOperations,
    WatchWorkoutOperations,
    UnusedWatchOperations {}
