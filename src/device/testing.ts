import { CloudFailure } from '../cloud/http';
import type { LoginInfo } from '../cloud/loginInfo';
import { mockRequest } from '../cloud/testing';
import type { UserProfile } from '../cloud/userProfile';
import { Iot } from '../platform/native/Iot';
import type { ConnectDevicePresence } from './ConnectDevicePresence';
import { WatchAppearanceType } from './enumerations';
import { createBindParams } from './presence/connectParams';
import type { WatchIdentity } from './presence/connectTypes';

/** The two simulated watches. */
export const WATCH: WatchIdentity = { mac: 'c4de7f10a2b1', pid: WatchAppearanceType.square1, color: '01' };
export const OTHER_WATCH: WatchIdentity = {
  mac: 'c4de7f20b3c2',
  pid: WatchAppearanceType.square2,
  color: '02',
};

const WATCH_NAMES = { [WATCH.mac]: 'QIV Watch Kesto_A2B1', [OTHER_WATCH.mac]: 'Watch Kesto 2_B3C2' };

const USER_ID = 7;

/** A fake cloud that knows the owner of each watch. */
export class FakeWatchCloud {
  readonly owners = new Map<string, number>();
  isReachable = true;
  delayMs = 0;
  /** Whether the list of watches has MAC addresses in upper case, as after adding a watch by its QR code. */
  usesUppercaseMacs = false;

  /** Responds to the requests about watches. The test file needs the line `jest.mock('…/cloud/VmWatchFetchAccess')`. */
  mockRequests(): void {
    mockRequest('_onGetDeviceListUrl', () => this.respond(() => this.getWatchList()));
    mockRequest('_isDeviceBound', ({ mac }) => this.respond(() => this.getOwner(mac)));
    mockRequest('_onGetSportsListSequence', () => this.respond(() => []));
    mockRequest('_onGetProductImage', () => this.respond(() => []));
    mockRequest('_onCheckOtaAvailable', () => this.respond(() => []));
    mockRequest('_setWatchDeviceInfo', () => this.respond(() => {}));
    mockRequest('_setVersionAgreementUrl', () => this.respond(() => {}));
    mockRequest('_onWatchDeleteDeviceUrl', ({ mac }) =>
      this.respond(() => this.owners.delete(mac.toLowerCase())),
    );
  }

  /** Replaces `fetch`, which the simulated native modules use to add a watch to the account. */
  readonly fetch = async (url: string, request: { body?: string } = {}) => {
    const createResponse = (code: number) => ({ json: async () => ({ code, message: String(code) }) });
    if (!this.isReachable) throw new Error('no network');
    if (!url.endsWith('/device/add')) return createResponse(2000);
    const { mac } = JSON.parse(request.body ?? '{}');
    if (this.getOwner(mac) === 2) return createResponse(5001);
    this.owners.set(mac, USER_ID);
    return createResponse(2000);
  };

  private getOwner(mac: string): number {
    const owner = this.owners.get(mac.toLowerCase());
    if (owner === undefined) return 0;
    return owner === USER_ID ? 1 : 2;
  }

  getWatchList() {
    return [WATCH, OTHER_WATCH]
      .filter(({ mac }) => this.getOwner(mac) === 1)
      .map((watch) => ({
        ...watch,
        mac: this.usesUppercaseMacs ? watch.mac.toUpperCase() : watch.mac,
        pid: Number(watch.pid),
        type: 'WATCH_BAND',
        nickName: 'mine',
      }));
  }

  /** Returns the data after `delayMs`, unless the cloud is unreachable. */
  async respond<Data>(getData: () => Data): Promise<Data> {
    await new Promise((resolve) => setTimeout(resolve, this.delayMs));
    if (!this.isReachable) throw new CloudFailure({ message: 'no network' });
    return getData();
  }
}

/** Uses a control on the panel beside the simulated phone. */
export function pressControl(section: string, label: string, option?: string): void {
  const controls = globalThis.simulationPanel?.find(({ title }) => title === section)?.controls;
  const control = controls?.find((item) => item.label === label);
  if (control?.kind === 'button') control.press();
  else if (control?.kind === 'choice' && option && control.options.includes(option)) control.choose(option);
  else throw new Error(`The panel has no "${[section, label, option].join(': ')}".`);
}

/** Closes the notice on the display of the connected watch and returns its text. */
export function dismissWatchNotice(): string | undefined {
  const controls = globalThis.simulationPanel?.flatMap((section) => section.controls) ?? [];
  const display = controls.find((control) => control.kind === 'watch');
  const notice = display?.look().notice;
  notice?.answers.find(({ label }) => label === 'OK')?.press();
  return notice?.text;
}

export function pressOnWatch({ mac }: WatchIdentity, label: string, option?: string): void {
  pressControl('Watch', 'Selected watch', WATCH_NAMES[mac]);
  pressControl('Watch', label, option);
}

export const switchBluetooth = (option: 'on' | 'off') => pressControl('Phone settings', 'Bluetooth', option);

export const LOGIN_INFO = {
  userVO: { userId: USER_ID, placeId: 70, fileUrl: 'http://files' },
} as LoginInfo;

const PROFILE: Partial<UserProfile> = { height: '170', weight: '60', birthday: '1990-03-15', gender: '1' };

/** Starts the connection, as the home tab does after it has loaded the profile. */
export function startSession(presence: ConnectDevicePresence): void {
  presence.initConnectPrescnce(LOGIN_INFO, PROFILE, 'en');
  presence._startConnect(true);
}

export async function getConnectedMacs(): Promise<string[]> {
  return JSON.parse(await Iot.devicesManager.getAllConnectedDevice());
}

/** Adds the watch to the account and disconnects it. Needs fake timers. */
export async function addDisconnectedWatch(watch: WatchIdentity): Promise<void> {
  await addConnectedWatch(watch);
  await Iot.devicesManager.disConnectDevice(watch.mac);
}

/** Adds the watch to the account and leaves it connected. Needs fake timers, and an account that accepts the watch. */
export async function addConnectedWatch(watch: WatchIdentity): Promise<void> {
  const params = createBindParams(watch, LOGIN_INFO, { type: 'WATCH_BAND', isBound: false });
  const bindPromise = Iot.devicesManager.bindDevicePresence(watch.mac, params);
  await jest.advanceTimersByTimeAsync(2500);
  pressOnWatch(watch, 'Confirm pairing');
  await jest.advanceTimersByTimeAsync(1000);
  await bindPromise;
}

/** Removes both watches from the phone, and places them near it. They keep their settings and records. */
export async function resetWatches(): Promise<void> {
  pressControl('Phone settings', 'Response delay (ms)', '0');
  switchBluetooth('on');
  await Iot.devicesManager.onDestory();
  for (const watch of [WATCH, OTHER_WATCH]) {
    pressOnWatch(watch, 'In range', 'on');
    await Iot.devicesManager.unBindDevice(watch.mac);
  }
}

/** Removes everything that prevents a connection and waits until the watch is connected. Needs fake timers. */
export async function restoreConnection(
  presence: ConnectDevicePresence,
  watch: WatchIdentity,
): Promise<void> {
  switchBluetooth('on');
  pressOnWatch(watch, 'In range', 'on');
  pressOnWatch(watch, 'Battery (%)', '100');
  pressOnWatch(watch, 'On a call', 'off');
  await jest.advanceTimersByTimeAsync(20_000);
  if ((await getConnectedMacs()).length === 0)
    presence._onReconnectWithMac(watch.mac, watch.color, watch.pid);
  await jest.advanceTimersByTimeAsync(10_000);
}
