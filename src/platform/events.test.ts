import { appEvents } from './events';

it('tells its listeners in their order, except one that an earlier one has removed', () => {
  const heard: string[] = [];
  const subscriptions = ['first', 'second', 'third'].map((name) =>
    appEvents.addListener('ChangeTheme', () => {
      heard.push(name);
      if (name === 'first') subscriptions[1]?.remove();
    }),
  );
  appEvents.emit('ChangeTheme', { theme: 'dark' });
  expect(heard).toEqual(['first', 'third']);
});

it('takes a field that is null for one that is absent', () => {
  const heard = jest.fn();
  const subscription = appEvents.addListener(
    'DeviceBaseEvent',
    ({ category, value = 'none', result = '00' }) => heard(category, value, result),
  );
  appEvents.emit('DeviceBaseEvent', { category: 'weather_language', value: null, result: null } as never);
  expect(heard).toHaveBeenCalledWith('weather_language', 'none', '00');
  subscription.remove();
});

it('reports a listener that fails, and tells the later ones all the same', () => {
  jest.useFakeTimers();
  const later = jest.fn();
  const failing = appEvents.addListener('ChangeTheme', () => {
    throw new Error('broken page');
  });
  const subscription = appEvents.addListener('ChangeTheme', later);
  appEvents.emit('ChangeTheme', { theme: 'dark' });
  expect(later).toHaveBeenCalledWith({ theme: 'dark' });
  expect(() => jest.runAllTimers()).toThrow('broken page');
  failing.remove();
  subscription.remove();
  jest.useRealTimers();
});
