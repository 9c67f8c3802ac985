/*
 * Checks how `appEvents` delivers an event: the order of the listeners, null fields, and an error
 * thrown by a listener. All tests use the same emitter, so a listener stays active until its
 * subscription is removed.
 */
import { appEvents } from './events';

it('calls listeners in order, except one that an earlier listener has removed', () => {
  const calledListeners: string[] = [];
  const subscriptions = ['first', 'second', 'third'].map((name) =>
    appEvents.addListener('ChangeTheme', () => {
      calledListeners.push(name);
      // The second listener is removed while the event is being delivered. The flag set by
      // `remove` keeps it from being called.
      if (name === 'first') subscriptions[1]?.remove();
    }),
  );
  appEvents.emit('ChangeTheme', { theme: 'dark' });
  expect(calledListeners).toEqual(['first', 'third']);
});

it('treats null fields as missing', () => {
  const listener = jest.fn();
  const subscription = appEvents.addListener(
    'DeviceBaseEvent',
    ({ category, value = 'none', result = '00' }) => listener(category, value, result),
  );
  // `as never` gets past the payload type, which doesn't allow null. Defaults in destructuring
  // replace only undefined, so a null field would otherwise reach the listener.
  appEvents.emit('DeviceBaseEvent', { category: 'weather_language', value: null, result: null } as never);
  expect(listener).toHaveBeenCalledWith('weather_language', 'none', '00');
  subscription.remove();
});

it('reports an error in a listener, and still calls the others', () => {
  jest.useFakeTimers();
  const laterListener = jest.fn();
  const failingSubscription = appEvents.addListener('ChangeTheme', () => {
    throw new Error('broken page');
  });
  const subscription = appEvents.addListener('ChangeTheme', laterListener);
  appEvents.emit('ChangeTheme', { theme: 'dark' });
  expect(laterListener).toHaveBeenCalledWith({ theme: 'dark' });
  // The error is rethrown from a timer, so it surfaces only when the fake timers run, after `emit`
  // has returned.
  expect(() => jest.runAllTimers()).toThrow('broken page');
  failingSubscription.remove();
  subscription.remove();
});
