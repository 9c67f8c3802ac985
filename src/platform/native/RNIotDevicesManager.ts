import type { SpareWatchOperations } from './spareOperations';
import type { WatchConnectionOperations } from './watchConnection';
import type { WatchDataOperations } from './watchData';
import type { WatchFileOperations } from './watchFiles';
import type { WatchListOperations } from './watchLists';
import type { WatchNotificationOperations, WatchSettingOperations } from './watchSettings';
import type { WatchWorkoutOperations } from './watchWorkouts';

/**
 * The watch. It is named by its MAC address in lower case; the empty text stands for the connected watch.
 * A setting's answer is a list of two-digit hexadecimal texts, a switch goes out as a boolean.
 */
export interface RNIotDevicesManager
  extends WatchConnectionOperations,
    WatchDataOperations,
    WatchSettingOperations,
    WatchNotificationOperations,
    WatchFileOperations,
    WatchListOperations,
    WatchWorkoutOperations,
    SpareWatchOperations {}
