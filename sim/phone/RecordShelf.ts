import type { StoredWatchRecord } from '../../src/platform/native/phoneServices';
import type { WatchRecord } from '../watch/life/records';
import { trackOf } from '../watch/sports';
import type { Simulation } from './Simulation';
import type { OwnedRecord } from './state';

const START_TIME = 8;

/** The records that the phone has fetched from its watches and the cloud does not have yet. */
export class RecordShelf {
  constructor(private readonly simulation: Simulation) {}

  /** The user's own: what another account's watch left behind is none of their business. */
  list(): StoredWatchRecord[] {
    const { userId } = this.simulation.phone.value;
    const own = this.simulation.shelf.value.records.filter((record) => record.userId === userId);
    return own.map(({ userId: _, ...record }) => record);
  }

  /** Writes the tracks first, so that a record on the shelf always has its file. */
  async writeTracks(mac: string, records: readonly WatchRecord[]): Promise<void> {
    const { files } = this.simulation.around;
    for (const { track } of records) {
      if (track) await files.write(this.trackPath(mac, track.start), trackOf(track));
    }
  }

  add(mac: string, records: readonly WatchRecord[]): void {
    const { nextId, records: shelved } = this.simulation.shelf.value;
    const { userId } = this.simulation.phone.value;
    const added = records.map((record, index) => ({ ...this.stored(mac, record, nextId + index), userId }));
    this.simulation.shelf.change({ nextId: nextId + added.length, records: [...shelved, ...added] });
  }

  remove(records: readonly Pick<StoredWatchRecord, 'id'>[]): void {
    const gone = new Set(records.map(({ id }) => Number(id)));
    const { shelf } = this.simulation;
    shelf.change({ records: shelf.value.records.filter(({ id }) => !gone.has(id)) });
  }

  path(file: string): string {
    return `${this.simulation.around.files.documents}/${file}`;
  }

  private trackPath(mac: string, start: number): string {
    return this.path(`${mac}_${start}.txt`);
  }

  private stored(
    mac: string,
    { functionId, data, track }: WatchRecord,
    id: number,
  ): Omit<OwnedRecord, 'userId'> {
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
      hasGps: track !== undefined,
      fileName: track ? this.trackPath(mac, track.start) : '',
    };
  }
}
