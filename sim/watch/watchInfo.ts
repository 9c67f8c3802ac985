import { WatchAppearanceType } from '../../src/device/enumerations';

export interface WatchInfo {
  pid: string;
  mac: string;
  /** The name under which it advertises itself. */
  name: string;
  /** Its first two characters are the tag of the case's colour. */
  color: string;
  /** Some watches have none to tell. */
  serialNumber: string;
  firmware: string;
  /** The user who has had it for long; nobody for a watch fresh from the box. */
  ownerId?: string;
}

/** The two watches that lie on the table, one of each model. */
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

/** The text of the code on the watch's display. */
export function getQrCodeText({ mac, pid, color }: WatchInfo): string {
  return `https://qivwatch.example/add?m=${mac}&p=${Number(pid).toString(16)}&t=w&c=${color}`;
}

export function isFirstModel(pid: string | number): boolean {
  return String(pid) !== WatchAppearanceType.square2;
}
