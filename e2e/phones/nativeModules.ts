/*
 * Stands in for the native side of a phone, with plain objects that keep their data in memory and
 * send requests to the cloud of the test. `BundledApp` places the results of the two exported
 * create functions among the globals of the app's bundle. Members without an implementation become
 * functions that do nothing, while a few modules are reported as absent. Both network paths meet
 * in `requestFromCloud`: React Native's reports back through `emit`, and Expo's through a response
 * object. Storage and secrets belong to one call of their create function, so each simulated app
 * starts empty.
 */
import { randomBytes, randomUUID } from 'node:crypto';

type NativeModule = Record<string, unknown>;
export type Emit = (event: string, data: unknown) => void;
type Callback = (...values: unknown[]) => void;

/** Adds all missing members, as functions that do nothing. */
export const withNoOpDefaults = (nativeModule: NativeModule): NativeModule =>
  new Proxy(nativeModule, {
    // Only undefined counts as missing, so a member that is deliberately null stays null.
    get: (_, name) => {
      const member = nativeModule[String(name)];
      if (member !== undefined) return member;
      // Callers read properties of the constants, which would throw on undefined but not on an
      // empty object.
      if (name === 'getConstants') return () => ({});
      // If the module had a function called `then`, `await` would take the module for a promise.
      if (name === 'then') return undefined;
      // Each read creates a new function, so two reads of the same missing member are not equal.
      return () => undefined;
    },
  });

const createConstantsModule = (constants: object) => ({ getConstants: () => constants });
/**
 * The same size as the layout that `NativeViews` reports, so that the app gets consistent answers.
 */
const windowSize = { width: 390, height: 844, scale: 1, fontScale: 1 };

function createStorageModule(): NativeModule {
  const storedValues = new Map<string, string>();
  return {
    // The first callback value is the error, here null. With only "a" stored as "1", the keys "a"
    // and "b" give [["a", "1"], ["b", null]]. The callback runs before the method returns.
    multiGet: (keys: string[], callback: Callback) =>
      callback(
        null,
        keys.map((key) => [key, storedValues.get(key) ?? null]),
      ),
    multiSet: (pairs: [string, string][], callback: Callback) => {
      // If a key occurs twice in the pairs, the last value wins.
      for (const [key, value] of pairs) storedValues.set(key, value);
      callback(null);
    },
    multiRemove: (keys: string[], callback: Callback) => {
      for (const key of keys) storedValues.delete(key);
      callback(null);
    },
    getAllKeys: (callback: Callback) => callback(null, [...storedValues.keys()]),
  };
}

interface NetworkRequest {
  method: string;
  url: string;
  headers: HeadersInit;
  data?: { string?: string };
}

/** Sends a request to the cloud of this test, regardless of the port in the URL. */
async function requestFromCloud(cloudPort: number, { method, url, headers, data }: NetworkRequest) {
  const cloudUrl = new URL(url);
  cloudUrl.port = String(cloudPort);
  const response = await fetch(cloudUrl, { method, headers, body: data?.string });
  // An HTTP error status is returned like any other; only a failed connection or an unreadable
  // body throws.
  return { status: response.status, headers: response.headers, text: await response.text() };
}

/** Replaces React Native's network module. It only supports texts, which is enough for signing in. */
function createNetworkModule({ isIos, cloudPort, emit }: SimulatedEnvironment): NativeModule {
  let lastRequestId = 0;

  // Reports the response, then its text, then completion, where null means success. A failure
  // becomes a completion event with the error text, which lets the callers drop the promise.
  async function sendRequest(requestId: number, request: NetworkRequest): Promise<void> {
    try {
      const { status, headers, text } = await requestFromCloud(cloudPort, request);
      emit('didReceiveNetworkResponse', [requestId, status, Object.fromEntries(headers), request.url]);
      emit('didReceiveNetworkData', [requestId, text]);
      emit('didCompleteNetworkResponse', [requestId, null]);
    } catch (error) {
      emit('didCompleteNetworkResponse', [requestId, String(error)]);
    }
  }

  // On iOS the native side assigns the number. The app must get it before the first event, because
  // the events refer to the request by this number alone.
  const sendOnIos = (request: NetworkRequest, onRequestId: (requestId: number) => void) => {
    lastRequestId++;
    onRequestId(lastRequestId);
    void sendRequest(lastRequestId, request);
  };
  // On Android the app chooses the number itself and passes the headers as pairs, which `fetch`
  // accepts as well as an object.
  const sendOnAndroid = (
    method: string,
    url: string,
    requestId: number,
    headers: [string, string][],
    data: NetworkRequest['data'],
  ) => void sendRequest(requestId, { method, url, headers, data });
  return { sendRequest: isIos ? sendOnIos : sendOnAndroid };
}

export interface SimulatedEnvironment {
  isIos: boolean;
  cloudPort: number;
  emit(event: string, data: unknown): void;
}

/**
 * Replaces React Native's modules. Those of the watch's manufacturer are missing, so the app uses its simulated ones.
 */
export function createReactNativeModules(environment: SimulatedEnvironment): object {
  // All four entries can share one size because a scale of 1 makes physical and logical pixels
  // equal.
  const dimensions = {
    window: windowSize,
    screen: windowSize,
    windowPhysicalPixels: windowSize,
    screenPhysicalPixels: windowSize,
  };
  const grantPermissions = (names: string[]) => Object.fromEntries(names.map((name) => [name, 'granted']));
  // One table serves both platforms: React Native reads `Version` on Android, and `osVersion` and
  // `interfaceIdiom` on iOS.
  const modules: Record<string, NativeModule> = {
    PlatformConstants: createConstantsModule({
      reactNativeVersion: { major: 0, minor: 86, patch: 0 },
      Version: 34,
      osVersion: '17.5',
      interfaceIdiom: 'phone',
    }),
    DeviceInfo: createConstantsModule({ Dimensions: dimensions }),
    SourceCode: createConstantsModule({ scriptURL: 'file:///app/main.jsbundle' }),
    NativeMicrotasksCxx: { queueMicrotask },
    NativePerformanceCxx: { now: () => performance.now() },
    PermissionsAndroid: { requestMultiplePermissions: async (names: string[]) => grantPermissions(names) },
    PlatformLocalStorage: createStorageModule(),
    Networking: createNetworkModule(environment),
  };
  return new Proxy(modules, {
    // Null tells the app that a module doesn't exist. Without this case, the defaults would make
    // each of these modules look present. The wrapper is new on each read, but the module inside
    // it stays the same and keeps its data.
    get: (_, name) =>
      MISSING_MODULES_PATTERN.test(String(name)) ? null : withNoOpDefaults(modules[String(name)] ?? {}),
  });
}

/**
 * The name must match from start to end, so `Router` excludes longer names, while `RNIot.*` and
 * `EX.*` accept any ending.
 */
const MISSING_MODULES_PATTERN =
  /^(RNIot.*|EX.*|DataStoreModule|Router|GoogleSignIn|InstalledApps|BackgroundTimer|SignWithApple)$/;

/**
 * Base for classes that the app creates or extends. It accepts listeners but never calls them, and
 * returns a `remove` function so that cleaning up works.
 */
class NativeObject {
  addListener = () => ({ remove: () => {} });
  removeListener(): void {}
}

/** A file or folder that doesn't exist. */
class NativeFile extends NativeObject {
  /**
   * Nothing in this class sets this to true, so a file still counts as missing after `create` and
   * `write`.
   */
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

class FetchResponse extends NativeObject {
  /**
   * The status is 0 and the text empty until the request that holds this object has finished.
   */
  result = { status: 0, text: '' };
  _rawHeaders = [];

  /**
   * A getter, because `start` replaces the whole result and a copied status would remain 0.
   */
  get status(): number {
    return this.result.status;
  }

  async text(): Promise<string> {
    return this.result.text;
  }
}

/** Replaces Expo's native modules. They send requests themselves, without React Native's network module. */
export function createExpoGlobals({ cloudPort }: SimulatedEnvironment): object {
  class FetchRequest extends NativeObject {
    /**
     * The app passes in the response object that it will read later, which links the two.
     */
    constructor(private readonly response: FetchResponse) {
      super();
    }

    async start(url: string, { method, headers }: Omit<NetworkRequest, 'url'>): Promise<void> {
      // The full text has arrived when `start` resolves, so `status` and `text` are ready
      // together. Only the method and headers are passed on. An error from the request rejects
      // `start`.
      this.response.result = await requestFromCloud(cloudPort, { method, url, headers });
    }
  }

  const secrets = new Map<string, string>();
  const modules: Record<string, NativeModule> = {
    ExponentConstants: { manifest: '{}' },
    ExpoCrypto: {
      // Copies Node's Buffer into a plain Uint8Array of the same length.
      getRandomBytes: (length: number) => Uint8Array.from(randomBytes(length)),
      // Fills the caller's array in place.
      getRandomValues: (array: Uint8Array) => array.set(randomBytes(array.length)),
      randomUUID,
    },
    ExpoCryptoAES: { EncryptionKey: NativeObject, SealedData: NativeObject },
    ExpoFetchModule: { NativeRequest: FetchRequest, NativeResponse: FetchResponse },
    ExpoFontLoader: { getLoadedFonts: () => [] },
    ExpoImageManipulator: { Context: NativeObject, Image: NativeObject },
    ExpoLocalization: {
      // A fixed language and time zone keep what the app is told independent of the machine that
      // runs the test.
      getLocales: () => [{ languageTag: 'en-US', languageCode: 'en' }],
      getCalendars: () => [{ timeZone: 'UTC' }],
    },
    ExpoNetwork: { getNetworkStateAsync: async () => ({ isConnected: true, isInternetReachable: true }) },
    ExpoSecureStore: {
      getValueWithKeyAsync: async (key: string) => secrets.get(key) ?? null,
      // The value comes before the key here, unlike in `Map.set`. `void` keeps the map itself from
      // becoming the result.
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
      // `ExpoUpdates` has to look absent, so it is left out of the defaults that all other unknown
      // names receive.
      get: (_, name) => (name === 'ExpoUpdates' ? undefined : withNoOpDefaults(modules[String(name)] ?? {})),
    }),
  };
}
