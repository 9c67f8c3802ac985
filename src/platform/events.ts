import { DeviceEventEmitter } from 'react-native';
import type { EventPayloads } from './eventPayloads';

export interface EventSubscription {
  remove(): void;
}

export type EventName = keyof EventPayloads;

/** Some native layers name each field, and say null of one that is not there. */
function omitNullFields<Payload>(payload: Payload): Payload {
  if (typeof payload !== 'object' || payload === null) return payload;
  const fields = Object.entries(payload);
  const definedFields = fields.filter(([, value]) => value !== null);
  return definedFields.length === fields.length ? payload : (Object.fromEntries(definedFields) as Payload);
}

/** Thrown again where nobody else depends on the outcome, the error reaches the crash reporter. */
function rethrowLater(error: unknown): void {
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
    let isSubscribed = true;
    const subscription = DeviceEventEmitter.addListener(name, (payload: EventPayloads[typeof name]) => {
      if (!isSubscribed) return;
      try {
        handler(omitNullFields(payload));
      } catch (error) {
        rethrowLater(error);
      }
    });
    return {
      // The emitter alone would still hand over the event that it is just telling others about.
      remove() {
        isSubscribed = false;
        subscription.remove();
      },
    };
  },
};
