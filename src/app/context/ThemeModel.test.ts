/*
 * Checks which theme ThemeModel selects, and what it stores, when the stored settings, the phone's
 * colour scheme and the user's choices compete. The tests run the model against a fake store and a
 * fake phone. Reads of the store stay pending until a test finishes them, so a test can place a
 * change between the start and the end of a read.
 */
import { appEvents } from '../../platform/events';
import type { ColorScheme } from '../../platform/phone';
import { ThemeRegistry } from '../theme/registry';
import { ThemeModel, type ThemeStore } from './ThemeModel';

type StoredTheme = Awaited<ReturnType<ThemeStore['getAppInfoCache']>>;

function mountThemeModel(storedTheme: StoredTheme | undefined) {
  // Starts empty and receives a key for each kind of save, so an expected `{}` means that the
  // model has stored nothing.
  const saved: Record<string, unknown> = {};
  const phone = { scheme: 'light' as ColorScheme | undefined, onSchemeChange: () => {} };
  const pendingReads: (() => void)[] = [];
  const theme = new ThemeModel(
    {
      getAppInfoCache: () =>
        new Promise((resolve, reject) => {
          // A missing setting is a rejected read, which the model turns into `undefined` and
          // answers by showing the phone's theme.
          pendingReads.push(() => (storedTheme ? resolve(storedTheme) : reject(new Error('nothing stored'))));
        }),
      saveTheme: (themeId) => Object.assign(saved, { themeId }),
      saveThemeFollowSystem: (themeFollowSystem) => Object.assign(saved, { themeFollowSystem }),
      saveThemeConfigOverride: (themeConfigOverride) => Object.assign(saved, { themeConfigOverride }),
    },
    {
      getColorScheme: () => phone.scheme,
      onColorSchemeChange: (handler) => {
        phone.onSchemeChange = handler;
        return { remove: () => {} };
      },
    },
  );
  // Starts the first read at once, so it is already pending when the caller gets the model.
  theme.onMount();
  /** Finishes all pending reads of the store. */
  const finishReads = async () => {
    for (const finishRead of pendingReads.splice(0)) finishRead();
    // Lets the model's code after its `await` run before the test checks the results.
    await new Promise(process.nextTick);
  };
  return { theme, saved, phone, finishReads };
}

/**
 * The stored ID is "light", so a dark result can only come from the phone's scheme.
 */
const phoneThemeSetting = { themeId: 'light', themeFollowSystem: true };

// Without stored settings the phone's theme is shown but not saved. "toString" is a name that
// every plain object inherits: the model accepts only the registry's own keys, so it falls back to
// "light". If the phone reports no scheme, the model changes and saves nothing and keeps its
// initial light theme.
it.each<[string, StoredTheme | undefined, ColorScheme | undefined, string, object]>([
  ['nothing stored, phone in dark mode', undefined, 'dark', 'dark', {}],
  ['nothing stored, phone in light mode', undefined, 'light', 'light', {}],
  [
    'a theme that the user has selected',
    { themeId: 'dark' },
    'light',
    'dark',
    { themeId: 'dark', themeFollowSystem: false },
  ],
  [
    'an unknown stored theme',
    { themeId: 'toString' },
    'dark',
    'light',
    { themeId: 'light', themeFollowSystem: false },
  ],
  [
    'following a phone in dark mode',
    phoneThemeSetting,
    'dark',
    'dark',
    { themeId: 'dark', themeFollowSystem: true },
  ],
  ['following a phone that reports no colour scheme', phoneThemeSetting, undefined, 'light', {}],
])('selects the theme at startup: %s', async (_, storedTheme, scheme, expectedThemeId, expectedSaved) => {
  const { theme, saved, phone, finishReads } = mountThemeModel(storedTheme);
  // Early enough, because the model asks for the scheme after the read has finished.
  phone.scheme = scheme;
  await finishReads();
  expect(theme.state.themeId).toBe(expectedThemeId);
  expect(theme.state.theme).toBe(ThemeRegistry[theme.state.themeId]);
  expect(saved).toEqual(expectedSaved);
  theme.onUnmount();
});

it("changes the theme when the phone's colour scheme changes", async () => {
  const { theme, phone, finishReads } = mountThemeModel(phoneThemeSetting);
  await finishReads();
  phone.scheme = 'dark';
  phone.onSchemeChange();
  // A scheme change makes the model read the store again, so there is a second read to finish.
  await finishReads();
  expect(theme.state.themeId).toBe('dark');
  theme.onUnmount();
});

it('keeps the theme that the user has just selected when an older read of the store finishes', async () => {
  const { theme, saved, finishReads } = mountThemeModel({ themeId: 'light' });
  // Raises the model's change count from 0 to 1 while the read from mounting, which began at 0, is
  // pending. That read then returns early instead of applying and saving "light".
  appEvents.emit('ChangeTheme', { theme: 'dark' });
  await finishReads();
  expect(theme.state.themeId).toBe('dark');
  expect(saved).toEqual({ themeId: 'dark', themeFollowSystem: false });
  theme.onUnmount();
});

it('applies the accent colour to the light and the dark theme only', async () => {
  const getAccentColors = () => Object.values(ThemeRegistry).map(({ colorTheme }) => colorTheme.accentColor);
  // Copied before the change, because accent colours are written into the shared ThemeRegistry
  // itself.
  const previousAccents = getAccentColors();
  const { theme, saved, finishReads } = mountThemeModel({
    themeId: 'dark',
    themeConfigOverride: { accentColor: '#111111' },
  });
  // Overtakes the pending read, so the stored "#111111" is skipped. The stored theme ID is still
  // applied, because accent and theme changes are counted separately.
  theme._setThemeConfigOverride({ accentColor: '#222222' });
  await finishReads();
  expect(getAccentColors()).toEqual(['#222222', '#222222', previousAccents[2]]);
  expect(theme.state).toMatchObject({ themeId: 'dark', updateSeed: expect.any(Number) });
  expect(saved).toMatchObject({ themeConfigOverride: { accentColor: '#222222' } });
  theme.onUnmount();
});
