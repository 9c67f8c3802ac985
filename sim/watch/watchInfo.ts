import { WatchAppearanceType } from '../../src/device/enumerations';
import { isSecondWatchModel } from '../../src/device/isSecondWatchModel';

export interface WatchInfo {
  pid: string;
  mac: string;
  /** Name under which the watch advertises itself. */
  name: string;
  /** The first two characters are the tag for the colour of the case. */
  color: string;
  /** Empty for watches that don't report one. */
  serialNumber: string;
  firmware: string;
  /** ID of the user who already owns the watch. Undefined for a new watch. */
  ownerId?: string;
}

/** Two new watches, one of each model. */
export const NEW_WATCHES: readonly WatchInfo[] = [
  {
    pid: WatchAppearanceType.square1,
    mac: 'c4de7f10a2b1',
    name: 'QIV Watch Kesto_A2B1',
    color: '01',
    serialNumber: 'QIVA01254800317',
    firmware: '1.0.12.0',
  },
  {
    pid: WatchAppearanceType.square2,
    mac: 'c4de7f20b3c2',
    name: 'Watch Kesto 2_B3C2',
    color: '02',
    serialNumber: '',
    firmware: '2.1.4.0',
  },
];

/** Returns the text of the QR code on the watch's display. */
export function getQrCodeText({ mac, pid, color }: WatchInfo): string {
  return `https://qivwatch.example/add?m=${mac}&p=${Number(pid).toString(16)}&t=w&c=${color}`;
}

export function isFirstModel(pid: string | number): boolean {
  return !isSecondWatchModel(pid);
}
