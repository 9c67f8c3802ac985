import { DeviceEventEmitter } from 'react-native';
import type { EventPayloads } from './eventPayloads';

export interface EventSubscription {
  remove(): void;
}

export type EventName = keyof EventPayloads;

/** Removes fields that are null, because some native modules send null for missing values. */
function omitNullFields<Payload>(payload: Payload): Payload {
  if (typeof payload !== 'object' || payload === null) return payload;
  const fields = Object.entries(payload);
  const definedFields = fields.filter(([, value]) => value !== null);
  return definedFields.length === fields.length ? payload : (Object.fromEntries(definedFields) as Payload);
}

/**
 * Throws the error outside the current call, so that it reaches the crash reporter without affecting other listeners.
 */
function rethrowLater(error: unknown): void {
  setTimeout(() => {
    throw error;
  });
}

/**
 * Emits the events of the native modules and of the app. Handlers are called in the order in which they were added.
 * They don't receive earlier events. If a handler throws an error, the others are still called, and `emit` doesn't
 * fail.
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
      // Without this flag, a handler removed during an event would still receive that event.
      remove() {
        isSubscribed = false;
        subscription.remove();
      },
    };
  },
};
