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
