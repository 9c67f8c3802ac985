import type { StoredWatchRecord } from '../../src/platform/native/phoneServices';
import type { WatchRecord } from '../watch/life/records';
import { trackOf } from '../watch/sports';
import type { Simulation } from './Simulation';
import type { ShelvedBatch, ShelvedRecord } from './state';

const START_TIME = 8;

const NAMING_FIELDS = ['startTime', 'devId', 'abilityId', 'identifier', 'datas', 'hasGps'] as const;

const isSameRecord = (one: StoredWatchRecord, other: StoredWatchRecord) =>
  NAMING_FIELDS.every((field) => one[field] === other[field]);

/** The records that the phone has fetched from its watches and the cloud does not have yet. */
export class RecordShelf {
  constructor(private readonly simulation: Simulation) {}

  /** The user's own: what another account's watch left behind is none of their business. */
  list(): StoredWatchRecord[] {
    const { phone, shelf } = this.simulation;
    return shelf.value.batches
      .filter(({ userId }) => userId === phone.value.userId)
      .flatMap((batch) => batch.records.map((record) => this.stored(batch, record)));
  }

  /** Writes the tracks first, so that a record on the shelf always has its file. */
  async writeTracks(mac: string, records: readonly WatchRecord[]): Promise<void> {
    const { files } = this.simulation.around;
    for (const { track } of records) {
      if (track) await files.write(this.trackPath(mac, track.start), trackOf(track));
    }
  }

  /** The records are all of one function. */
  add(mac: string, added: readonly WatchRecord[]): void {
    const { phone, shelf } = this.simulation;
    const { nextId, batches } = shelf.value;
    const records = added.map(({ data, track }, index): ShelvedRecord => {
      const id = nextId + index;
      return track ? [id, data, track.start] : [id, data];
    });
    const batch = { userId: phone.value.userId, mac, functionId: added[0]?.functionId ?? 0, records };
    shelf.change({ nextId: nextId + added.length, batches: [...batches, batch] });
  }

  /** A record goes only when it is named as it was stored. */
  remove(records: readonly StoredWatchRecord[]): void {
    const gone = new Map(records.map((record) => [Number(record.id), record]));
    const isGone = (batch: ShelvedBatch, record: ShelvedRecord) => {
      const entry = gone.get(record[0]);
      return entry !== undefined && isSameRecord(entry, this.stored(batch, record));
    };
    const { shelf } = this.simulation;
    const batches = shelf.value.batches
      .map((batch) => ({ ...batch, records: batch.records.filter((record) => !isGone(batch, record)) }))
      .filter((batch) => batch.records.length > 0);
    shelf.change({ batches });
  }

  path(file: string): string {
    return `${this.simulation.around.files.documents}/${file}`;
  }

  private trackPath(mac: string, start: number): string {
    return this.path(`${mac}_${start}.txt`);
  }

  private stored(
    { mac, functionId }: ShelvedBatch,
    [id, data, trackStart]: ShelvedRecord,
  ): StoredWatchRecord {
    const abilityId =
      this.simulation.kind === 'android' ? functionId.toString(16).padStart(4, '0') : String(functionId);
    return {
      id,
      startTime: data.slice(0, START_TIME),
      devId: mac,
      abilityId,
      identifier: abilityId,
      datas: data.slice(START_TIME),
      isUpLoad: false,
      hasGps: trackStart !== undefined,
      fileName: trackStart === undefined ? '' : this.trackPath(mac, trackStart),
    };
  }
}
