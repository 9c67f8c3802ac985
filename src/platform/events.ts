import { DeviceEventEmitter } from 'react-native';
import type { EventPayloads } from './eventPayloads';

export interface EventSubscription {
  remove(): void;
}

export type EventName = keyof EventPayloads;

/** Some native layers name each field, and say null of one that is not there. */
function withoutNulls<Payload>(payload: Payload): Payload {
  if (typeof payload !== 'object' || payload === null) return payload;
  const fields = Object.entries(payload);
  const present = fields.filter(([, value]) => value !== null);
  return present.length === fields.length ? payload : (Object.fromEntries(present) as Payload);
}

/** Thrown again where nobody else depends on the outcome, the error reaches the crash reporter. */
function report(error: unknown): void {
  setTimeout(() => {
    throw error;
  });
}

/**
 * The one emitter for the native layer's events and the app's own. Handlers run in the order in which
 * they subscribed; an event that nobody listens to is gone. A handler that fails keeps the event neither from
 * the others nor from whoever sends it.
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
      if (!listens) return;
      try {
        handler(withoutNulls(payload));
      } catch (error) {
        report(error);
      }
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
