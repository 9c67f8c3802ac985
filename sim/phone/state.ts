import type { StoredWatchRecord } from '../../src/platform/native/phoneServices';

/** What the phone itself remembers. */
export interface PhoneState {
  isBluetoothOn: boolean;
  isPositioningOn: boolean;
  isNotificationAccessGranted: boolean;
  /** The watches in the phone's own Bluetooth settings. */
  pairedWatches: string[];
  /** For whom the phone was last told to connect a watch. */
  userId: string;
}

export function newPhone(): PhoneState {
  return {
    isBluetoothOn: true,
    isPositioningOn: true,
    isNotificationAccessGranted: true,
    pairedWatches: [],
    userId: '',
  };
}

export interface OwnedRecord extends StoredWatchRecord {
  id: number;
  userId: string;
}

/** The watches' records on their way to the cloud. */
export interface RecordShelf {
  nextId: number;
  records: OwnedRecord[];
}
