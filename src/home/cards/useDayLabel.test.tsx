/*
 * Renders the hook under a fixed clock, once for a time on the current day and once for an earlier
 * day, and compares both labels per language. The hook gets the language id from the context,
 * while setLanguage switches the shared i18n state, so each case gives both the same id.
 */
import { renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { defaultConfig } from '../../app/context/config';
import { DynamicsContext } from '../../app/context/dynamics';
import { defaultLanguage } from '../../app/context/language';
import { currentTheme } from '../../app/context/theme';
import { setLanguage } from '../../i18n/testing/setLanguage';
import { useDayLabel } from './useDayLabel';

afterEach(() => setLanguage('en'));

function createLanguageWrapper(languageId: string) {
  const language = { ...defaultLanguage, languageId };
  const dynamics = { language, theme: currentTheme, config: defaultConfig };
  return ({ children }: { children: ReactNode }) => (
    <DynamicsContext value={dynamics}>{children}</DynamicsContext>
  );
}

it.each([
  ['en', 'Today', '5 Dec'],
  ['zh-CN', '今日', '12/05'],
  ['ja', '今日', '12/05'],
  ['ko', '오늘', '12/05'],
])('shows today and an earlier date in %s', (languageId, todayLabel, dateLabel) => {
  setLanguage(languageId);
  // Months count from 0, so 11 is December. Day 25 at 9:00 falls on the same date as the fixed
  // noon, and day 5 lies 20 days back.
  jest.useFakeTimers({ now: new Date(2026, 11, 25, 12) });
  const getLabel = (day: number) =>
    renderHook(() => useDayLabel(new Date(2026, 11, day, 9).getTime()), {
      wrapper: createLanguageWrapper(languageId),
    }).result.current;
  expect([getLabel(25), getLabel(5)]).toEqual([todayLabel, dateLabel]);
});
