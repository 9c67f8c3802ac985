import { appEvents } from '../../platform/events';
import type { ColorScheme } from '../../platform/phone';
import { ThemeRegistry } from '../theme/registry';
import { ThemeModel, type ThemeStore } from './ThemeModel';

type StoredTheme = Awaited<ReturnType<ThemeStore['getAppInfoCache']>>;

function mountThemeModel(storedTheme: StoredTheme | undefined) {
  const saved: Record<string, unknown> = {};
  const phone = { scheme: 'light' as ColorScheme | undefined, onSchemeChange: () => {} };
  const pendingReads: (() => void)[] = [];
  const theme = new ThemeModel(
    {
      getAppInfoCache: () =>
        new Promise((resolve, reject) => {
          pendingReads.push(() => (storedTheme ? resolve(storedTheme) : reject(new Error('nothing stored'))));
        }),
      saveTheme: (themeId) => Object.assign(saved, { themeId }),
      saveThemeFollowSystem: (themeFollowSystem) => Object.assign(saved, { themeFollowSystem }),
      saveThemeConfigOverride: (themeConfigOverride) => Object.assign(saved, { themeConfigOverride }),
    },
    {
      colorScheme: () => phone.scheme,
      onColorSchemeChange: (handler) => {
        phone.onSchemeChange = handler;
        return { remove: () => {} };
      },
    },
  );
  theme.onMount();
  /** The store answers every read that waits. */
  const finishReads = async () => {
    for (const finishRead of pendingReads.splice(0)) finishRead();
    await new Promise(process.nextTick);
  };
  return { theme, saved, phone, finishReads };
}

const phoneThemeSetting = { themeId: 'light', themeFollowSystem: true };

it.each<[string, StoredTheme | undefined, ColorScheme | undefined, string, object]>([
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
  ['a dark phone to follow', phoneThemeSetting, 'dark', 'dark', { themeId: 'dark', themeFollowSystem: true }],
  ['a phone without a scheme', phoneThemeSetting, undefined, 'light', {}],
])('starts with %s', async (_, storedTheme, scheme, expectedThemeId, expectedSaved) => {
  const { theme, saved, phone, finishReads } = mountThemeModel(storedTheme);
  phone.scheme = scheme;
  await finishReads();
  expect(theme.state.themeId).toBe(expectedThemeId);
  expect(theme.state.theme).toBe(ThemeRegistry[theme.state.themeId]);
  expect(saved).toEqual(expectedSaved);
  theme.onUnmount();
});

it('goes with the phone when its colour scheme changes', async () => {
  const { theme, phone, finishReads } = mountThemeModel(phoneThemeSetting);
  await finishReads();
  phone.scheme = 'dark';
  phone.onSchemeChange();
  await finishReads();
  expect(theme.state.themeId).toBe('dark');
  theme.onUnmount();
});

it('keeps what the user has just chosen when an older answer of the store arrives', async () => {
  const { theme, saved, finishReads } = mountThemeModel({ themeId: 'light' });
  appEvents.emit('ChangeTheme', { theme: 'dark' });
  await finishReads();
  expect(theme.state.themeId).toBe('dark');
  expect(saved).toEqual({ themeId: 'dark', themeFollowSystem: false });
  theme.onUnmount();
});

it('paints an accent into the light and the dark theme only', async () => {
  const getAccentColors = () => Object.values(ThemeRegistry).map(({ colorTheme }) => colorTheme.accentColor);
  const previousAccents = getAccentColors();
  const { theme, saved, finishReads } = mountThemeModel({
    themeId: 'dark',
    themeConfigOverride: { accentColor: '#111111' },
  });
  theme._setThemeConfigOverride({ accentColor: '#222222' });
  await finishReads();
  expect(getAccentColors()).toEqual(['#222222', '#222222', previousAccents[2]]);
  expect(theme.state).toMatchObject({ themeId: 'dark', updateSeed: expect.any(Number) });
  expect(saved).toMatchObject({ themeConfigOverride: { accentColor: '#222222' } });
  theme.onUnmount();
});
