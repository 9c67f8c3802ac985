import { appEvents } from '../../platform/events';
import type { ColorScheme } from '../../platform/phone';
import { ThemeRegistry } from '../theme/registry';
import { ThemeModel, type ThemeStore } from './ThemeModel';

type Setting = Awaited<ReturnType<ThemeStore['getAppInfoCache']>>;

function startTheme(setting: Setting | undefined) {
  const saved: Record<string, unknown> = {};
  const phone = { scheme: 'light' as ColorScheme | undefined, changed: () => {} };
  const answers: (() => void)[] = [];
  const theme = new ThemeModel(
    {
      getAppInfoCache: () =>
        new Promise((resolve, reject) => {
          answers.push(() => (setting ? resolve(setting) : reject(new Error('nothing stored'))));
        }),
      saveTheme: (themeId) => Object.assign(saved, { themeId }),
      saveThemeFollowSystem: (themeFollowSystem) => Object.assign(saved, { themeFollowSystem }),
      saveThemeConfigOverride: (themeConfigOverride) => Object.assign(saved, { themeConfigOverride }),
    },
    {
      colorScheme: () => phone.scheme,
      onColorSchemeChange: (handler) => {
        phone.changed = handler;
        return { remove: () => {} };
      },
    },
  );
  theme.onMount();
  /** The store answers every read that waits. */
  const answer = async () => {
    for (const reply of answers.splice(0)) reply();
    await new Promise(process.nextTick);
  };
  return { theme, saved, phone, answer };
}

const followsPhone = { themeId: 'light', themeFollowSystem: true };

it.each<[string, Setting | undefined, ColorScheme | undefined, string, object]>([
  ['nothing stored on a dark phone', undefined, 'dark', 'dark', {}],
  ['nothing stored on a light phone', undefined, 'light', 'light', {}],
  ['a fixed choice', { themeId: 'dark' }, 'light', 'dark', { themeId: 'dark', themeFollowSystem: false }],
  [
    'an unknown theme',
    { themeId: 'toString' },
    'dark',
    'light',
    { themeId: 'light', themeFollowSystem: false },
  ],
  ['a dark phone to follow', followsPhone, 'dark', 'dark', { themeId: 'dark', themeFollowSystem: true }],
  ['a phone without a scheme', followsPhone, undefined, 'light', {}],
])('starts with %s', async (_, setting, scheme, shown, stored) => {
  const { theme, saved, phone, answer } = startTheme(setting);
  phone.scheme = scheme;
  await answer();
  expect(theme.state.themeId).toBe(shown);
  expect(theme.state.theme).toBe(ThemeRegistry[theme.state.themeId]);
  expect(saved).toEqual(stored);
  theme.onUnmount();
});

it('goes with the phone when its colour scheme changes', async () => {
  const { theme, phone, answer } = startTheme(followsPhone);
  await answer();
  phone.scheme = 'dark';
  phone.changed();
  await answer();
  expect(theme.state.themeId).toBe('dark');
  theme.onUnmount();
});

it('keeps what the user has just chosen when an older answer of the store arrives', async () => {
  const { theme, saved, answer } = startTheme({ themeId: 'light' });
  appEvents.emit('ChangeTheme', { theme: 'dark' });
  await answer();
  expect(theme.state.themeId).toBe('dark');
  expect(saved).toEqual({ themeId: 'dark', themeFollowSystem: false });
  theme.onUnmount();
});

it('paints an accent into the light and the dark theme only', async () => {
  const accents = () => Object.values(ThemeRegistry).map(({ colorTheme }) => colorTheme.accentColor);
  const before = accents();
  const { theme, saved, answer } = startTheme({
    themeId: 'dark',
    themeConfigOverride: { accentColor: '#111111' },
  });
  theme._setThemeConfigOverride({ accentColor: '#222222' });
  await answer();
  expect(accents()).toEqual(['#222222', '#222222', before[2]]);
  expect(theme.state).toMatchObject({ themeId: 'dark', updateSeed: expect.any(Number) });
  expect(saved).toMatchObject({ themeConfigOverride: { accentColor: '#222222' } });
  theme.onUnmount();
});
