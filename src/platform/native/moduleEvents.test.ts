/*
 * Checks that loading the native layer on an iPhone registers a listener for each event in
 * `MODULE_EVENTS`. Fake modules reject unknown events and stay silent until they have a listener,
 * so an event arrives at `appEvents` only if the registration has worked.
 */
import { DeviceEventEmitter, NativeModules, Platform } from 'react-native';
import { MODULE_EVENTS } from './moduleEvents';

/** Behaves like React Native's class for native modules on iPhones. */
class IphoneModule {
  private listeners = 0;

  constructor(private readonly supported: readonly string[]) {}

  addListener(event: string): void {
    if (!this.supported.includes(event)) throw new Error(`"${event}" is not a supported event`);
    this.listeners++;
  }

  send(event: string, payload: object): void {
    if (this.listeners > 0) DeviceEventEmitter.emit(event, payload);
  }
}

it('receives the events of each native module on an iPhone', () => {
  // The platform and the fake modules have to be in place before `./modules` is loaded, because it
  // looks up the modules and registers the listeners while loading.
  jest.replaceProperty(Platform, 'OS', 'ios');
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
