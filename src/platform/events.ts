import { DeviceEventEmitter } from 'react-native';

export interface EventSubscription {
  remove(): void;
}

/**
 * The one emitter for the native layer's events and the app's own. Handlers run in the order in which
 * they subscribed; an event that nobody listens to is gone.
 */
export const appEvents = {
  emit(name: string, payload?: unknown): void {
    DeviceEventEmitter.emit(name, payload);
  },
  addListener<Payload>(name: string, handler: (payload: Payload) => void): EventSubscription {
    return DeviceEventEmitter.addListener(name, handler);
  },
};
