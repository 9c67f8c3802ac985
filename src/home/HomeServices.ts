import type { ProfileGuide } from './guide/ProfileGuide';
import type { ProfileLoader } from './profile/ProfileLoader';
import type { CardQueries } from './records/CardQueries';
import type { CardRecords } from './records/CardRecords';
import type { CardWatchSelector } from './records/CardWatchSelector';
import type { HeartRateSync } from './records/HeartRateSync';
import type { RecordSync } from './records/RecordSync';
import type { WatchDataUpload } from './records/WatchDataUpload';
import type { SessionMonitor } from './session/SessionMonitor';
import type { BackgroundTasks } from './watch/BackgroundTasks';
import type { ConnectionObserver } from './watch/ConnectionObserver';
import type { CycleCardSync } from './watch/CycleCardSync';
import type { FirmwareNotifier } from './watch/FirmwareNotifier';
import type { NotificationAccess } from './watch/NotificationAccess';
import type { TimeSync } from './watch/TimeSync';
import type { WeatherSync } from './watch/WeatherSync';

/** `loginOut`: the user has logged in on another phone. `psdOut`: the password was changed. */
export type LogoutReason = { loginOut: true } | { psdOut: true };

/** The members of a service that other services can use. */
type PublicMembers<Service> = Pick<Service, keyof Service>;

/**
 * The services of the home tab. Each is created with the `HomeScreenBase` and the services that it uses, as
 * `Pick<HomeServices, …>`. Don't use other services in a constructor, because they may not exist yet.
 */
export interface HomeServices {
  readonly sessionMonitor: PublicMembers<SessionMonitor>;
  readonly profileLoader: PublicMembers<ProfileLoader>;
  readonly heartRateSync: PublicMembers<HeartRateSync>;
  readonly cardRecords: PublicMembers<CardRecords>;
  readonly recordSync: PublicMembers<RecordSync>;
  readonly cardWatchSelector: PublicMembers<CardWatchSelector>;
  readonly cardQueries: PublicMembers<CardQueries>;
  readonly recordUploader: PublicMembers<WatchDataUpload>;
  readonly connectionObserver: PublicMembers<ConnectionObserver>;
  readonly weatherSync: PublicMembers<WeatherSync>;
  readonly cycleCardSync: PublicMembers<CycleCardSync>;
  readonly timeSync: PublicMembers<TimeSync>;
  readonly notificationAccess: PublicMembers<NotificationAccess>;
  readonly firmwareNotifier: PublicMembers<FirmwareNotifier>;
  readonly backgroundTasks: PublicMembers<BackgroundTasks>;
  readonly profileGuide: PublicMembers<ProfileGuide>;
}
