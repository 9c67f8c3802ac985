/*
 * Decides which findings to leave out, by comparing each one with a fixed list of screens and
 * patterns.
 */
import type { RouteName } from '../../src/app/navigation/types';

interface LayoutException {
  screen: RouteName;
  /**
   * A pattern that is left out matches everything, so an entry with only a screen hides all
   * findings there.
   */
  text?: RegExp;
  problem?: RegExp;
  reason: string;
}

/** Problems that the check doesn't report. */
const exceptions: readonly LayoutException[] = [
  {
    screen: 'home',
    text: /：/,
    reason: 'The card about a new firmware version shows only the start of its release notes.',
  },
  {
    screen: 'quickCardListEditScreen',
    problem: /^small letters/,
    reason: "The screen shows small previews of the watch's pages.",
  },
  {
    screen: 'vitalityScoreScreen',
    text: /^100$/,
    reason: 'The end of the scale is in the middle of this number.',
  },
];

/**
 * One matching entry is enough. Patterns must not have the `g` flag, because `test` would then
 * continue from the previous match.
 */
export const isException = (finding: { screen: string; text: string; problem: string }): boolean =>
  exceptions.some(
    ({ screen, text, problem }) =>
      screen === finding.screen &&
      (text?.test(finding.text) ?? true) &&
      (problem?.test(finding.problem) ?? true),
  );
