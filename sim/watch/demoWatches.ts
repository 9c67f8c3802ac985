import { WatchAppearanceType } from '../../src/device/enumerations';
import type { WatchInfo } from './watchInfo';

/** The demo account, which is the first account in the cloud. */
export const DEMO_USER_ID = '1';

/** The watches of the demo account. Nobody else can add them. */
export const DEMO_WATCHES: readonly WatchInfo[] = [
  {
    pid: WatchAppearanceType.square1,
    mac: 'c4de7f30d4e3',
    name: 'QIV Watch Kesto_D4E3',
    color: '03',
    serialNumber: 'QIVA03254800911',
    firmware: '1.0.12.0',
    ownerId: DEMO_USER_ID,
  },
  {
    pid: WatchAppearanceType.square2,
    mac: 'c4de7f40e5f4',
    name: 'Watch Kesto 2_E5F4',
    color: '04',
    serialNumber: 'QIVB04261200042',
    firmware: '2.1.4.0',
    ownerId: DEMO_USER_ID,
  },
];
