/*
 * Runs many seeded transfers against a simulated watch, phone and cloud, and cuts each one at a
 * random moment with a random trouble. Afterwards the first toast must be either the success
 * message or one of the texts allowed for that trouble, and the watch must hold either the new
 * face or exactly what it held before. A transfer that didn't arrive is then repeated without
 * trouble and has to succeed. All waiting happens on Jest's fake clock, so promises are started
 * without await and finish as the test advances time. One WatchFaces object serves all transfers
 * to a model, so a wrong state left by one shows up in the next.
 */
import { FACES } from '../../../sim/cloud/faces';
import { getSystemLanguage } from '../../app/context/language';
import { currentTheme } from '../../app/context/theme';
import { createTestNavigation } from '../../app/navigation/testing';
import { toastShort } from '../../app/widgets/toast';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import type { WatchIdentity } from '../../device/presence/connectTypes';
import {
  addDisconnectedWatch,
  FakeAccount,
  OTHER_WATCH,
  pressControl,
  pressOnWatch,
  resetWatches,
  restoreConnection,
  startSession,
  switchBluetooth,
  WATCH,
} from '../../device/testing';
import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { FileStore } from '../../platform/FileStore';
import { Iot } from '../../platform/native/Iot';
import { ScreenModel } from '../../platform/ScreenModel';
import { createRandom } from '../../platform/testing';
import type { DialItem } from '../faces/DialItem';
import { WatchFaces } from '../watch/WatchFaces';
import { type DialDetailParams, DialDetailScreen } from './DialDetailScreen';

const TRANSFERS_PER_MODEL = 100;
const DOWNLOAD_MS = 800;
/** How long phone and watch take for each answer. */
const DELAYS = [0, 0, 5000, 14_000];

type Callback = (answer: unknown) => void;

/** The market, and what it notes of the user's faces. */
class FaceCloud extends FakeAccount {
  hasRoomOnPhone = true;
  /** A hotel's network shows its own page until the guest has signed in. */
  isInHotel = false;

  constructor() {
    super();
    this.delay = 100;
    // The fields after the spread replace those of the simulated store, so each face gets a file
    // address built from its own ID.
    const record = (id: number | string) => {
      const face = FACES.find((one) => one.id === Number(id));
      return { ...face, name: 'Face', style: 'Style', image: '', file: `http://files/${id}.bin`, size: 9 };
    };
    // Adapts a function that builds data to the callback style of the requests. The data is passed
    // on as a function, so it isn't built before the inherited answer method calls it.
    const reply = (data: (params: { id: string; ids: string }) => unknown) => {
      return (params: { id: string; ids: string }, ok: Callback, err: Callback) =>
        this.answer(() => data(params), ok, err);
    };
    Object.assign(this.access, {
      _onGetDialDetail: reply(({ id }) => record(id)),
      _onGetDialBatch: reply(({ ids }) => ids.split(',').map(record)),
      _onAddMyDial: reply(() => undefined),
      _onDeleteDial: reply(() => undefined),
    });
  }

  async download(path: string): Promise<void> {
    await wait(DOWNLOAD_MS);
    // Checked after the wait, so a network lost or a phone filled up during these 800 ms still
    // makes the download fail.
    if (!this.isReachable || !this.hasRoomOnPhone) throw new Error('no file');
    // The sign-in page arrives as a successful download. The code under test has to notice from
    // the content that this is no watch face.
    await FileStore.write(path, this.isInHotel ? '<!DOCTYPE html>' : 'a face');
  }
}

/**
 * Jest lifts the mock calls above the imports, and its Babel plugin accepts an outside variable in
 * their factories if the name starts with "mock".
 */
const mockCloud = new FaceCloud();
jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: function VmWatchFetchAccess() {
    // Looks the method up at each access. The factory runs during the imports, when mockCloud
    // isn't initialized yet.
    return new Proxy({}, { get: (_, name) => Reflect.get(mockCloud.access, name) });
  },
}));
jest.mock('../../platform/FileStore', () => ({
  FileStore: {
    ...jest.requireActual('../../platform/storage/testing').testFiles(),
    // Wrapped in a function for the same reason: mockCloud is first read when something is
    // downloaded.
    download: (_: string, path: string) => mockCloud.download(path),
  },
}));
jest.mock('../../app/widgets/toast', () => ({ toastShort: jest.fn() }));

const presence = ConnectDevicePresence.getInstance();
/**
 * Finds setTimeout when it is called, so under fake timers it ends only when the test advances the
 * clock.
 */
const wait = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));
/**
 * The async variant also lets promise callbacks run between timers. Without that, code that awaits
 * one answer before it asks for the next would stand still.
 */
const pass = (ms: number) => jest.advanceTimersByTimeAsync(ms);

interface Trouble {
  cut: (watch: WatchIdentity, screen: DialDetailScreen) => unknown;
  /**
   * Any one of these may be the first toast, because the right message depends on how far the
   * transfer had come.
   */
  told: TranslationKey[];
  /** The user needs no news. */
  isSilent?: true;
}

/**
 * Lets one operation go unanswered until recover resets it. If the model under test doesn't use
 * that operation, the transfer simply arrives, which the test accepts too.
 */
function silence(operation: string): Trouble {
  const cut = () => {
    pressControl('Phone settings', 'It fails', 'without an answer');
    pressControl('Phone settings', 'Fails to do', operation);
  };
  return { cut, told: ['requestTimeout'] };
}

/** What can happen, and what the user may then be told, unless the face arrives all the same. */
const troubles: Record<string, Trouble> = {
  nothing: { cut: () => {}, told: [] },
  'the watch goes away': {
    cut: (watch) => pressOnWatch(watch, 'In reach', 'off'),
    told: ['connect_device_tip', 'switch_dia_error'],
  },
  'Bluetooth is switched off': {
    cut: () => switchBluetooth('off'),
    told: ['connect_device_tip', 'switch_dia_error'],
  },
  'the network is lost': {
    cut: () => Object.assign(mockCloud, { isReachable: false }),
    told: ['dial_download_failed', 'network_error'],
  },
  'the phone is full': {
    cut: () => Object.assign(mockCloud, { hasRoomOnPhone: false }),
    told: ['dial_download_failed'],
  },
  'the battery runs low': {
    cut: (watch) => pressOnWatch(watch, 'Battery', '9'),
    told: ['device_gallery_low', 'dial_download_failed'],
  },
  'the wearer takes a call': {
    cut: (watch) => pressOnWatch(watch, 'On a call', 'on'),
    told: ['device_gallery_error'],
  },
  'the watch gives up': {
    cut: () => pressControl('Phone settings', 'Break the file transfer'),
    told: ['dia_failed'],
  },
  'the watch hands over its records': { cut: () => Iot.devicesManager.queryDataNotUpload(''), told: [] },
  'the network sends a page': {
    cut: () => Object.assign(mockCloud, { isInHotel: true }),
    told: ['dial_download_failed'],
  },
  'the user leaves': { cut: (_, screen) => screen.onUnmount(), told: [], isSilent: true },
  'nobody says whether the watch is ready': silence('paramsNegotiate'),
  'nobody takes the file': silence('setDialFilePath'),
  'the first model takes no command': silence('galleryStart'),
  'the second model takes no command': silence('commandDialsOrder'),
};

/**
 * Undoes every trouble that outlasts its transfer. The cloud and the phone settings come first, so
 * that the connection is restored under normal conditions.
 */
function recover(watch: WatchIdentity): Promise<void> {
  Object.assign(mockCloud, { isReachable: true, hasRoomOnPhone: true, isInHotel: false });
  pressControl('Phone settings', 'Fails to do', 'nothing');
  pressControl('Phone settings', 'Answers after (ms)', '0');
  return restoreConnection(presence, watch);
}

class Market extends ScreenModel<object> {}

/** Opens the face and does with it whatever its button offers, up to the last question. */
async function begin(
  faces: WatchFaces,
  dialItem: DialItem,
  replaced: number,
  delay = 0,
): Promise<DialDetailScreen> {
  const navigation = createTestNavigation<DialDetailParams>({ faces, dialItem, related: [] });
  const screen = new DialDetailScreen(navigation, look);
  screen.onMount();
  // Gives the screen time to load its data and to look for the file, plus one delayed answer.
  await pass(1500 + delay);
  // A file left by an earlier transfer leads to the other question, so later rounds also cover
  // faces that are already on the phone.
  if (screen.state.file === 'there') void screen.askForUse();
  else void screen.askForDownload();
  await pass(10 + delay);
  if (screen.state.question === 'use') void screen.use();
  if (screen.state.question === 'download') void screen.download();
  await pass(10);
  // Read after the previous answer has taken effect, since a full watch leads to this second
  // question.
  if (screen.state.question === 'replace') {
    // The remainder keeps the index within the list: seed 7 with three faces gives index 1. With
    // an empty list it is NaN, and the empty ID is passed instead.
    screen.chooseReplaced(screen.replaceable[replaced % screen.replaceable.length]?.id ?? '');
    void screen.replace();
  }
  return screen;
}

const look = { language: getSystemLanguage(), theme: currentTheme };

it.each([
  ['first', WATCH],
  ['second', OTHER_WATCH],
])(
  'tells the truth wherever a transfer to the %s model is cut, and the next try works',
  async (_, watch) => {
    // Must come before anything that starts a timer, as a timer started earlier would run on the
    // real clock.
    jest.useFakeTimers();
    globalThis.fetch = mockCloud.fetch as never;
    await resetWatches();
    mockCloud.owners.clear();
    await addDisconnectedWatch(watch);
    startSession(presence);
    await pass(10_000);
    // Stands in for the screen that owns the faces. It stays mounted while the detail screens come
    // and go.
    const market = new Market({});
    const faces = new WatchFaces(market, { ...watch, userId: '7' }, look);
    await faces.read();
    const onWatch = () => faces.link.read();
    const choice = FACES.filter(({ pid }) => pid === watch.pid);

    // The seed determines all random choices, and it is part of each compared object, so a failed
    // expectation names the round to repeat.
    for (let seed = 1; seed <= TRANSFERS_PER_MODEL; seed++) {
      const random = createRandom(seed);
      const name = random.pick(Object.keys(troubles));
      // Half of them before the watch is asked.
      const delay = random.pick(DELAYS);
      // The range grows with the delay so that late steps are hit as well. With 1200 and a delay
      // of 5000, it is 26,200 ms.
      const time = random.nextInt(random.pick([1200, 6500]) + 5 * delay);
      // Read before the delay is set, because nothing advances the clock during this await.
      const before = await onWatch();
      pressControl('Phone settings', 'Answers', random.pick(['as usual', 'in other forms']));
      // Takes a face that isn't on the watch, so that a file has to be transferred and success can
      // be told from the old state.
      const { id } = random.pick(choice.filter((face) => !before.ids.includes(String(face.id))));
      const face = { id: String(id), pid: watch.pid, fileUrl: '' } as DialItem;
      const story = { seed, name, delay, time, id };
      pressControl('Phone settings', 'Answers after (ms)', String(delay));

      jest.mocked(toastShort).mockClear();
      const screen = await begin(faces, face, seed, delay);
      await pass(time);
      void troubles[name]?.cut(watch, screen);
      // Long enough for the slowest case to end by itself: with a delay of 14,000, this is 100,000
      // ms.
      await pass(30_000 + 5 * delay);
      const told = jest.mocked(toastShort).mock.calls.map(([text]) => text);
      const hasArrived = told[0] === Strings('useDia_successful');
      const truths = troubles[name]?.told.map((key) => Strings(key)) ?? [];
      const isSilent = troubles[name]?.isSilent && told.length === 0;
      // Requires exactly one toast with an allowed text. 'nothing' allows none, so without a
      // trouble the face must arrive.
      if (!hasArrived && !isSilent)
        expect({ story, told, isTrue: truths.includes(told[0] ?? '') }).toEqual({
          story,
          told: [told[0]],
          isTrue: true,
        });
      if (!screen.isUnmounted)
        expect({ story, phase: screen.state.transfer.phase }).toEqual({ story, phase: 'idle' });
      screen.onUnmount();

      // Comes before the next read, since the watch may be out of reach or silent until then.
      await recover(watch);
      const after = await onWatch();
      if (hasArrived) expect({ story, active: after.activeId }).toEqual({ story, active: face.id });
      else expect({ story, after }).toEqual({ story, after: before });
      // The app's own idea of the watch has to agree with the watch. Further fields in faces.state
      // are ignored.
      expect({ story, known: faces.state }).toMatchObject({ story, known: after });
      if (hasArrived) continue;

      jest.mocked(toastShort).mockClear();
      // The same seed picks by the same index again, and the delay is left out because recover has
      // set it to 0.
      const second = await begin(faces, face, seed);
      await pass(15_000);
      expect({ story, told: jest.mocked(toastShort).mock.calls }).toEqual({
        story,
        told: [[Strings('useDia_successful')]],
      });
      expect({ story, active: (await onWatch()).activeId }).toEqual({ story, active: face.id });
      second.onUnmount();
    }
    market.onUnmount();
    presence._connectPresenceRelease();
    // Lets timers that are still pending run out before the test ends.
    await pass(20_000);
  },
  120_000,
);
