import type { ProfileGuide } from './guide/ProfileGuide';
import type { ProfileLoader } from './profile/ProfileLoader';
import type { CardQueries } from './records/CardQueries';
import type { CardRecords } from './records/CardRecords';
import type { HeartRateSync } from './records/HeartRateSync';
import type { RecordSync } from './records/RecordSync';
import type { WatchDataUpload } from './records/WatchDataUpload';
import type { SessionMonitor } from './session/SessionMonitor';
import type { BackgroundTasks } from './watch/BackgroundTasks';
import type { ConnectionObserver } from './watch/ConnectionObserver';
import type { FirmwareNotifier } from './watch/FirmwareNotifier';
import type { NotificationAccess } from './watch/NotificationAccess';
import type { WatchSettingsSync } from './watch/WatchSettingsSync';
import type { WeatherSync } from './watch/WeatherSync';

/** Signed in on another phone, or the password changed. */
export type LogoutReason = { loginOut: true } | { psdOut: true };

/** What siblings may call of a part. */
type PublicMembers<Service> = Pick<Service, keyof Service>;

/**
 * The home tab is one object made of parts. Each part is built with the `HomeCore` and the siblings it calls, as
 * `Pick<HomeParts, …>`; siblings may only be called once all of them stand, so not in a constructor.
 */
export interface HomeServices {
  readonly sessionMonitor: PublicMembers<SessionMonitor>;
  readonly profileLoader: PublicMembers<ProfileLoader>;
  readonly heartRateSync: PublicMembers<HeartRateSync>;
  readonly cardRecords: PublicMembers<CardRecords>;
  readonly recordSync: PublicMembers<RecordSync>;
  readonly cardQueries: PublicMembers<CardQueries>;
  readonly recordUploader: PublicMembers<WatchDataUpload>;
  readonly connectionObserver: PublicMembers<ConnectionObserver>;
  readonly weatherSync: PublicMembers<WeatherSync>;
  readonly watchSettingsSync: PublicMembers<WatchSettingsSync>;
  readonly notificationAccess: PublicMembers<NotificationAccess>;
  readonly firmwareNotifier: PublicMembers<FirmwareNotifier>;
  readonly backgroundTasks: PublicMembers<BackgroundTasks>;
  readonly profileGuide: PublicMembers<ProfileGuide>;
}
