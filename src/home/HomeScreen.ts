import { HomeCore } from './HomeCore';
import type * as parts from './HomeParts';
import { partToCome } from './partToCome';

/** The home tab: starts the session's work, keeps the cards in step, and ends it all with the session. */
export class HomeScreen extends HomeCore implements parts.HomeParts {
  readonly session = partToCome<parts.SessionPart>();
  readonly profile = partToCome<parts.ProfilePart>();
  readonly records = partToCome<parts.RecordsPart>();
  readonly queries = partToCome<parts.QueriesPart>();
  readonly uploader = partToCome<parts.UploaderPart>();
  readonly connection = partToCome<parts.ConnectionPart>();
  readonly deviceSheet = partToCome<parts.DeviceSheetPart>();
  readonly weather = partToCome<parts.WeatherPart>();
  readonly upkeep = partToCome<parts.UpkeepPart>();
  readonly firmware = partToCome<parts.FirmwarePart>();
  readonly services = partToCome<parts.ServicesPart>();
  readonly guide = partToCome<parts.GuidePart>();
}
