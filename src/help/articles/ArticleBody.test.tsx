/*
 * Renders a single paragraph and checks its alignment and text in a right-to-left language.
 */
import { render } from '@testing-library/react';
import { InitLanguage } from '../../i18n/lookup';
import { ArticleBody } from './ArticleBody';

afterEach(() => InitLanguage('en'));

it('reads a Hebrew paragraph from right to left, even if it starts with a Latin word in bold', () => {
  InitLanguage('he');
  const { container } = render(<ArticleBody html="<p><b>GPS</b> כבוי</p>" />);
  const paragraph = container.querySelector('[dir="auto"]') as Element;
  expect(getComputedStyle(paragraph).textAlign).toBe('right');
  // The text has to begin with a right-to-left mark, because `dir="auto"` follows the first letter
  // with a direction, which is the Latin G here.
  expect(paragraph.textContent).toBe('\u200fGPS כבוי');
});
