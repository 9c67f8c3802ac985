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
