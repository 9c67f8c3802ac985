import type { RouteName } from '../../src/app/navigation/types';

interface LayoutException {
  screen: RouteName;
  text: RegExp;
  reason: string;
}

/** Texts that may be cut off. */
const exceptions: readonly LayoutException[] = [
  {
    screen: 'home',
    text: /：/,
    reason: 'The card about a new firmware version shows only the start of its release notes.',
  },
  {
    screen: 'vitalityScoreScreen',
    text: /^100$/,
    reason: 'The end of the scale is in the middle of this number.',
  },
];

export const isException = (screen: string, text: string): boolean =>
  exceptions.some((exception) => exception.screen === screen && exception.text.test(text));
