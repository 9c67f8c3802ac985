import { randomBytes, randomUUID } from 'node:crypto';

type Members = Record<string, unknown>;
export type Emit = (event: string, body: unknown) => void;
type Done = (...values: unknown[]) => void;

/** What it isn't given here does nothing. */
export const lenient = (members: Members): Members =>
  new Proxy(members, {
    get: (_, name) =>
      name === 'getConstants' && !members.getConstants
        ? () => ({})
        : (members[String(name)] ?? (name === 'then' ? undefined : () => undefined)),
  });

const constants = (values: object) => ({ getConstants: () => values });
const window = { width: 390, height: 844, scale: 1, fontScale: 1 };

function storage(): Members {
  const stored = new Map<string, string>();
  return {
    multiGet: (keys: string[], done: Done) =>
      done(
        null,
        keys.map((key) => [key, stored.get(key) ?? null]),
      ),
    multiSet: (pairs: [string, string][], done: Done) => {
      for (const [key, value] of pairs) stored.set(key, value);
      done(null);
    },
    multiRemove: (keys: string[], done: Done) => {
      for (const key of keys) stored.delete(key);
      done(null);
    },
    getAllKeys: (done: Done) => done(null, [...stored.keys()]),
  };
}

interface Request {
  method: string;
  url: string;
  headers: HeadersInit;
  data?: { string?: string };
}

/** Whatever port the app names. */
async function askCloud(cloudPort: number, { method, url, headers, data }: Request) {
  const address = new URL(url);
  address.port = String(cloudPort);
  const answer = await fetch(address, { method, headers, body: data?.string });
  return { status: answer.status, headers: answer.headers, text: await answer.text() };
}

/** Requests with a text, which is all that a sign-in needs. */
function network({ isIos, cloudPort, emit }: Surroundings): Members {
  let lastId = 0;

  async function send(id: number, request: Request): Promise<void> {
    try {
      const { status, headers, text } = await askCloud(cloudPort, request);
      emit('didReceiveNetworkResponse', [id, status, Object.fromEntries(headers), request.url]);
      emit('didReceiveNetworkData', [id, text]);
      emit('didCompleteNetworkResponse', [id, null]);
    } catch (error) {
      emit('didCompleteNetworkResponse', [id, String(error)]);
    }
  }

  const sendOnIos = (request: Request, tellId: (id: number) => void) => {
    lastId++;
    tellId(lastId);
    void send(lastId, request);
  };
  const sendOnAndroid = (
    method: string,
    url: string,
    id: number,
    headers: [string, string][],
    data: Request['data'],
  ) => void send(id, { method, url, headers, data });
  return { sendRequest: isIos ? sendOnIos : sendOnAndroid };
}

export interface Surroundings {
  isIos: boolean;
  cloudPort: number;
  emit(event: string, body: unknown): void;
}

/** React Native's own modules. The watch's maker has installed none: the app brings the simulated ones. */
export function reactNativeModules(around: Surroundings): object {
  const windows = { window, screen: window, windowPhysicalPixels: window, screenPhysicalPixels: window };
  const granted = (names: string[]) => Object.fromEntries(names.map((name) => [name, 'granted']));
  const modules: Record<string, Members> = {
    PlatformConstants: constants({
      reactNativeVersion: { major: 0, minor: 86, patch: 0 },
      Version: 34,
      osVersion: '17.5',
      interfaceIdiom: 'phone',
    }),
    DeviceInfo: constants({ Dimensions: windows }),
    SourceCode: constants({ scriptURL: 'file:///app/main.jsbundle' }),
    NativeMicrotasksCxx: { queueMicrotask },
    NativePerformanceCxx: { now: () => performance.now() },
    PermissionsAndroid: { requestMultiplePermissions: async (names: string[]) => granted(names) },
    PlatformLocalStorage: storage(),
    Networking: network(around),
  };
  return new Proxy(modules, {
    get: (_, name) => (MAKERS.test(String(name)) ? null : lenient(modules[String(name)] ?? {})),
  });
}

const MAKERS =
  /^(RNIot.*|EX.*|DataStoreModule|Router|GoogleSignIn|InstalledApps|BackgroundTimer|SignWithApple)$/;

class NativeObject {
  addListener = () => ({ remove: () => {} });
  removeListener(): void {}
}

/** An empty file system. */
class NativeFile extends NativeObject {
  exists = false;
  constructor(readonly uri: string) {
    super();
  }
  validatePath(): void {}
  create(): void {}
  write(): void {}
  delete(): void {}
  move(): void {}
}

class FetchedReply extends NativeObject {
  reply = { status: 0, text: '' };
  _rawHeaders = [];

  get status(): number {
    return this.reply.status;
  }

  async text(): Promise<string> {
    return this.reply.text;
  }
}

/** Expo's side of the phone, with a network of its own. */
export function expo({ cloudPort }: Surroundings): object {
  class FetchRequest extends NativeObject {
    constructor(private readonly response: FetchedReply) {
      super();
    }

    async start(url: string, { method, headers }: Omit<Request, 'url'>): Promise<void> {
      this.response.reply = await askCloud(cloudPort, { method, url, headers });
    }
  }

  const secrets = new Map<string, string>();
  const modules: Record<string, Members> = {
    ExponentConstants: { manifest: '{}' },
    ExpoCrypto: {
      getRandomBytes: (length: number) => Uint8Array.from(randomBytes(length)),
      getRandomValues: (array: Uint8Array) => array.set(randomBytes(array.length)),
      randomUUID,
    },
    ExpoCryptoAES: { EncryptionKey: NativeObject, SealedData: NativeObject },
    ExpoFetchModule: { NativeRequest: FetchRequest, NativeResponse: FetchedReply },
    ExpoFontLoader: { getLoadedFonts: () => [] },
    ExpoImageManipulator: { Context: NativeObject, Image: NativeObject },
    ExpoLocalization: {
      getLocales: () => [{ languageTag: 'en-US', languageCode: 'en' }],
      getCalendars: () => [{ timeZone: 'UTC' }],
    },
    ExpoNetwork: { getNetworkStateAsync: async () => ({ isConnected: true, isInternetReachable: true }) },
    ExpoSecureStore: {
      getValueWithKeyAsync: async (key: string) => secrets.get(key) ?? null,
      setValueWithKeyAsync: async (value: string, key: string) => void secrets.set(key, value),
    },
    FileSystem: {
      FileSystemFile: NativeFile,
      FileSystemDirectory: NativeFile,
      FileSystemUploadTask: NativeObject,
      FileSystemDownloadTask: NativeObject,
      FileSystemWatcher: NativeObject,
      documentDirectory: 'file:///documents/',
      cacheDirectory: 'file:///cache/',
    },
  };
  return {
    EventEmitter: NativeObject,
    NativeModule: NativeObject,
    SharedObject: NativeObject,
    SharedRef: NativeObject,
    getViewConfig: () => ({ validAttributes: {}, directEventTypes: {} }),
    modules: new Proxy(modules, {
      get: (_, name) => (name === 'ExpoUpdates' ? undefined : lenient(modules[String(name)] ?? {})),
    }),
  };
}
