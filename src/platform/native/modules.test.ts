/*
 * Checks how the native layer starts, which happens entirely while `./modules` is loaded. One test
 * sends events through fake iPhone modules; the others start builds with different platforms,
 * cloud schemes and installed modules, to see when missing modules may be simulated. Each setup
 * must therefore be complete before the module is required.
 */
import { DeviceEventEmitter, NativeModules, Platform, UIManager } from 'react-native';
import { MODULE_EVENTS } from './moduleEvents';

// Expo throws an error if it's loaded a second time, unless this global variable exists.
beforeAll(() => void Object.assign(globalThis, { __fbBatchedBridgeConfig: {} }));

/** Behaves like React Native's class for native modules on iPhones. */
class IphoneModule {
  private listeners = 0;

  constructor(private readonly supported: readonly string[]) {}

  addListener(event: string): void {
    if (!this.supported.includes(event)) throw new Error(`"${event}" is not a supported event`);
    this.listeners++;
  }

  send(event: string, payload: object): void {
    // Without a listener, the event is dropped, so the test fails if `enableModuleEvents` has
    // skipped it.
    if (this.listeners > 0) DeviceEventEmitter.emit(event, payload);
  }
}

it('receives the events of each native module on an iPhone', () => {
  jest.replaceProperty(Platform, 'OS', 'ios');
  // Makes the Apple button count as installed, so that its check can't stop the loading.
  UIManager.hasViewManagerConfig = () => true;
  const modules = Object.entries(MODULE_EVENTS).map(([name, events]) => {
    const module = new IphoneModule(events);
    NativeModules[name] = module;
    return { module, events };
  });
  jest.requireActual('./modules');
  const { appEvents } = jest.requireActual<typeof import('../events')>('../events');
  for (const { module, events } of modules) {
    for (const event of events) {
      const listener = jest.fn();
      appEvents.addListener(event, listener);
      module.send(event, { category: event });
      expect(listener).toHaveBeenCalledWith({ category: event });
    }
  }
});

/**
 * `SignWithApple` is a view, so it's found through `UIManager` and not through `NativeModules`.
 */
const iphoneModules = [
  'RNIotAppManager',
  'RNIotDevicesManager',
  'RNIotMqttManager',
  'DataStoreModule',
  'GoogleSignIn',
  'SignWithApple',
];
const androidModules = [...iphoneModules, 'RNIotHealthConnect', 'Router'];

/** Starts the native layer of a build that contains these modules. */
const startBuild = (os: string, cloudScheme: string, installedModules: string[]) =>
  jest.isolateModules(() => {
    // Inside `isolateModules`, this returns a fresh copy of React Native, the same one that
    // `./modules` gets below. Changes to a copy imported at the top of the file wouldn't reach it.
    const { NativeModules, Platform, UIManager } = require('react-native');
    Platform.OS = os;
    // An empty object is enough: it counts as installed, and `enableModuleEvents` skips modules
    // without `addListener`.
    for (const name of installedModules) NativeModules[name] = {};
    UIManager.hasViewManagerConfig = (name: string) => installedModules.includes(name);
    jest.replaceProperty(process, 'env', { ...process.env, EXPO_PUBLIC_CLOUD_SCHEME: cloudScheme });
    jest.requireActual('./modules');
  });

const without = (modules: string[], missingModule: string) =>
  modules.filter((name) => name !== missingModule);

describe('if native modules are missing', () => {
  it.each([
    ['ios', 'RNIotDevicesManager', iphoneModules],
    ['ios', 'SignWithApple', iphoneModules],
    ['android', 'RNIotHealthConnect', androidModules],
  ])(
    'does not start a release on %s without %s, because its users would see simulated data',
    (os, name, modules) => {
      // The full stop belongs to the pattern, so the error has to name exactly this module and not
      // one whose name only begins the same way.
      expect(() => startBuild(os, 'https', without(modules, name))).toThrow(`native module ${name}.`);
      // The same build with the complete list starts, which shows that the missing module alone
      // causes the error.
      expect(() => startBuild(os, 'https', modules)).not.toThrow();
    },
  );

  // Either condition is enough: a phone needs the scheme "http", while the web may simulate with
  // "https", too.
  it.each([
    ['android', 'http'],
    ['ios', 'http'],
    ['web', 'https'],
  ])('simulates them on %s with a cloud that uses %s', (os, cloudScheme) => {
    expect(() => startBuild(os, cloudScheme, [])).not.toThrow();
  });
});
