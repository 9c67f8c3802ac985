import type { ProfileGuide } from './guide/ProfileGuide';
import type { ProfileQuery } from './profile/ProfileQuery';
import type { CardQueries } from './records/CardQueries';
import type { DayStatistics } from './records/DayStatistics';
import type { RecordCards } from './records/RecordCards';
import type { RecordSync } from './records/RecordSync';
import type { WatchDataUpload } from './records/WatchDataUpload';
import type { SessionKeeping } from './session/SessionKeeping';
import type { ConnectionFollower } from './watch/ConnectionFollower';
import type { FirmwareOffer } from './watch/FirmwareOffer';
import type { PhoneAccess } from './watch/PhoneAccess';
import type { SessionServices } from './watch/SessionServices';
import type { WatchUpkeep } from './watch/WatchUpkeep';
import type { Weather } from './watch/Weather';

/** Signed in on another phone, or the password changed. */
export type SessionEnd = { loginOut: true } | { psdOut: true };

/** What siblings may call of a part. */
type Public<Part> = Pick<Part, keyof Part>;

/**
 * The home tab is one object made of parts. Each part is built with the `HomeCore` and the siblings it calls, as
 * `Pick<HomeParts, …>`; siblings may only be called once all of them stand, so not in a constructor.
 */
export interface HomeParts {
  readonly session: Public<SessionKeeping>;
  readonly profile: Public<ProfileQuery>;
  readonly days: Public<DayStatistics>;
  readonly cards: Public<RecordCards>;
  readonly records: Public<RecordSync>;
  readonly queries: Public<CardQueries>;
  readonly uploader: Public<WatchDataUpload>;
  readonly connection: Public<ConnectionFollower>;
  readonly weather: Public<Weather>;
  readonly upkeep: Public<WatchUpkeep>;
  readonly access: Public<PhoneAccess>;
  readonly firmware: Public<FirmwareOffer>;
  readonly services: Public<SessionServices>;
  readonly guide: Public<ProfileGuide>;
}
