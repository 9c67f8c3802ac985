import { CloudFailure } from '../cloud/http';
import type { LoginInfo } from '../cloud/loginInfo';
import type { UserProfile } from '../cloud/userProfile';
import { Iot } from '../platform/native/Iot';
import type { ConnectDevicePresence } from './ConnectDevicePresence';
import { WatchAppearanceType } from './enumerations';
import { bindParams } from './presence/bindParams';
import type { WatchIdentity } from './presence/connectTypes';

/** The two watches that lie beside the simulated phone. */
export const WATCH: WatchIdentity = { mac: 'c4de7f10a2b1', pid: WatchAppearanceType.square1, color: '01' };
export const OTHER_WATCH: WatchIdentity = {
  mac: 'c4de7f20b3c2',
  pid: WatchAppearanceType.square2,
  color: '02',
};

const NAMES = { [WATCH.mac]: 'QIV Watch Kesto_A2B1', [OTHER_WATCH.mac]: 'Watch Kesto 2_B3C2' };

const ACCOUNT = 7;

type Callback = (answer: unknown) => void;

/** What the cloud knows of watches and their owners. Tests put it in the place of the real one. */
export class FakeAccount {
  readonly owners = new Map<string, number>();
  isReachable = true;
  delay = 0;
  /** Another phone has signed in meanwhile. */
  isElsewhere = false;
  /** Some watches came into the account by a code in capitals. */
  writesCapitals = false;

  readonly access = {
    _onGetDeviceListUrl: (_: unknown, ok: Callback, err: Callback) => this.answer(() => this.list(), ok, err),
    _isDeviceBound: ({ mac }: { mac: string }, ok: Callback, err: Callback) =>
      this.answer(() => this.ownerOf(mac), ok, err),
    _onGetSportsListSequence: (_: unknown, ok: Callback, err: Callback) => this.answer(() => [], ok, err),
    _onGetProductImage: (_: unknown, ok: Callback, err: Callback) => this.answer(() => [], ok, err),
    _onCheckClientIdUrl: (_: unknown, ok: Callback, err: Callback) =>
      this.answer(() => !this.isElsewhere, ok, err),
    _onWatchDeleteDeviceUrl: ({ mac }: { mac: string }, ok: Callback, err: Callback) =>
      this.answer(() => this.owners.delete(mac.toLowerCase()), ok, err),
  };

  /** The native layer binds by itself. */
  readonly fetch = async (address: string, request: { body?: string } = {}) => {
    const reply = (code: number) => ({ json: async () => ({ code, message: String(code) }) });
    if (!this.isReachable) throw new Error('no network');
    if (!address.endsWith('/device/add')) return reply(2000);
    const { mac } = JSON.parse(request.body ?? '{}');
    if (this.ownerOf(mac) === 2) return reply(5001);
    this.owners.set(mac, ACCOUNT);
    return reply(2000);
  };

  private ownerOf(mac: string): number {
    const owner = this.owners.get(mac.toLowerCase());
    if (owner === undefined) return 0;
    return owner === ACCOUNT ? 1 : 2;
  }

  private list() {
    return [WATCH, OTHER_WATCH]
      .filter(({ mac }) => this.ownerOf(mac) === 1)
      .map((watch) => ({
        ...watch,
        mac: this.writesCapitals ? watch.mac.toUpperCase() : watch.mac,
        pid: Number(watch.pid),
        type: 'WATCH_BAND',
        nickName: 'mine',
      }));
  }

  protected answer(data: () => unknown, ok: Callback, err: Callback): void {
    setTimeout(
      () =>
        this.isReachable
          ? ok({ code: 2000, data: data() })
          : err(new CloudFailure({ message: 'no network' })),
      this.delay,
    );
  }
}

/** Does what a person beside the phone can do. */
export function pressControl(section: string, label: string, option?: string): void {
  const controls = globalThis.simulationPanel?.find(({ title }) => title === section)?.controls;
  const control = controls?.find((each) => each.label === label);
  if (control?.kind === 'button') control.press();
  else if (control?.kind === 'choice' && option) control.choose(option);
  else throw new Error(`The panel has no "${section}: ${label}".`);
}

/** What lies over the face of the watch that is connected. Its wearer reads it and takes it away. */
export function takeNotice(): string | undefined {
  const controls = globalThis.simulationPanel?.flatMap((section) => section.controls) ?? [];
  const display = controls.find((control) => control.kind === 'watch');
  const notice = display?.look().notice;
  notice?.answers.find(({ label }) => label === 'OK')?.press();
  return notice?.text;
}

export function pressOnWatch({ mac }: WatchIdentity, label: string, option?: string): void {
  pressControl('Watch', 'Name', NAMES[mac]);
  pressControl('Watch', label, option);
}

export const switchBluetooth = (option: 'on' | 'off') => pressControl('Phone settings', 'Bluetooth', option);

export const LOGIN = {
  userVO: { userId: ACCOUNT, placeId: 70, fileUrl: 'http://files' },
} as LoginInfo;

const PROFILE: Partial<UserProfile> = { height: '170', weight: '60', birthday: '1990-03-15', gender: '1' };

/** As the home tab does it once the profile is there. */
export function startSession(presence: ConnectDevicePresence): void {
  presence.initConnectPrescnce(LOGIN, PROFILE, 'en');
  presence._startConnect(true);
}

export async function getConnectedMacs(): Promise<string[]> {
  return JSON.parse(await Iot.devicesManager.getAllConnectedDevice());
}

/** Gives the watch to the user, as if he had added it long ago. Needs fake timers. */
export async function addDisconnectedWatch(watch: WatchIdentity): Promise<void> {
  await addConnectedWatch(watch);
  await Iot.devicesManager.disConnectDevice(watch.mac);
}

/** Adds the watch, and leaves it connected. Needs fake timers, and an account that takes it. */
export async function addConnectedWatch(watch: WatchIdentity): Promise<void> {
  const params = bindParams(watch, LOGIN, { type: 'WATCH_BAND', isBound: false });
  const bound = Iot.devicesManager.bindDevicePresence(watch.mac, params);
  await jest.advanceTimersByTimeAsync(2500);
  pressOnWatch(watch, 'Confirm');
  await jest.advanceTimersByTimeAsync(1000);
  await bound;
}

/** Puts both watches back on the table, fresh from the box. */
export async function resetWatches(): Promise<void> {
  pressControl('Phone settings', 'Answers after (ms)', '0');
  switchBluetooth('on');
  await Iot.devicesManager.onDestory();
  for (const watch of [WATCH, OTHER_WATCH]) {
    pressOnWatch(watch, 'In reach', 'on');
    await Iot.devicesManager.unBindDevice(watch.mac);
  }
}

/** Ends whatever kept the watch from the phone, and waits until they are connected. Needs fake timers. */
export async function restoreConnection(
  presence: ConnectDevicePresence,
  watch: WatchIdentity,
): Promise<void> {
  switchBluetooth('on');
  pressOnWatch(watch, 'In reach', 'on');
  pressOnWatch(watch, 'Battery', '100');
  pressOnWatch(watch, 'On a call', 'off');
  await jest.advanceTimersByTimeAsync(20_000);
  if ((await getConnectedMacs()).length === 0)
    presence._onReconnectWithMac(watch.mac, watch.color, watch.pid);
  await jest.advanceTimersByTimeAsync(10_000);
}
