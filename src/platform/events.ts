import { DeviceEventEmitter } from 'react-native';
import type { EventPayloads } from './eventPayloads';

export interface EventSubscription {
  remove(): void;
}

export type EventName = keyof EventPayloads;

/**
 * The one emitter for the native layer's events and the app's own. Handlers run in the order in which
 * they subscribed; an event that nobody listens to is gone.
 */
export const appEvents: {
  emit<Name extends EventName>(name: Name, payload?: EventPayloads[Name]): void;
  addListener<Name extends EventName>(
    name: Name,
    handler: (payload: EventPayloads[Name]) => void,
  ): EventSubscription;
} = {
  emit(name, payload) {
    DeviceEventEmitter.emit(name, payload);
  },
  addListener(name, handler) {
    let listens = true;
    const subscription = DeviceEventEmitter.addListener(name, (payload: EventPayloads[typeof name]) => {
      if (listens) handler(payload);
    });
    return {
      // The emitter alone would still hand over the event that it is just telling others about.
      remove() {
        listens = false;
        subscription.remove();
      },
    };
  },
};
