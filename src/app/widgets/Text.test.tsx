/*
 * Renders Text as on a phone and inspects the resulting DOM: the alignment and direction mark of
 * right-to-left texts, the conversion to capitals, and the label for screen readers. The language
 * is shared by the whole module, so tests that need another one set it before they render, and it
 * goes back to English after each test.
 */
import { render, screen } from '@testing-library/react';
import type { TextStyle } from 'react-native';
import { InitLanguage } from '../../i18n/lookup';
import { LinkText } from './LinkText';
import { Text } from './Text';

// Text converts to capitals and sets labels only outside browsers, so the tests for both need this
// value.
jest.mock('./isBrowser', () => ({ isBrowser: false }));
// The file extension makes Jest load exactly this file, whichever one the path without it would
// lead to.
jest.mock('./joinSmallKana', () => jest.requireActual('./joinSmallKana.ts'));

afterEach(() => InitLanguage('en'));

// A number has no strong direction, so the Arabic letters after it already make the text run from
// right to left. A Latin word at the start would turn the direction round, which is why only that
// row expects the mark U+200F.
it.each<[string, string, string, TextStyle, string, string]>([
  ['a Hebrew text', 'he', 'דופק', {}, 'right', 'דופק'],
  ['a Hebrew text that starts with a Latin word', 'he', 'GPS כבוי', {}, 'right', '\u200fGPS כבוי'],
  ['an Arabic text that starts with a number', 'ar', '7 أيام', {}, 'right', '7 أيام'],
  ['a Latin text in Hebrew', 'he', 'GPS', {}, 'start', 'GPS'],
  ['a centred Hebrew text', 'he', 'דופק', { textAlign: 'center' }, 'center', 'דופק'],
  ['a Hebrew text in English', 'en', 'GPS כבוי', {}, 'start', 'GPS כבוי'],
])('aligns and marks %s', (_, languageId, text, style, expectedAlignment, expectedText) => {
  InitLanguage(languageId);
  const element = render(<Text style={style}>{text}</Text>).container.firstElementChild as Element;
  expect(getComputedStyle(element).textAlign).toBe(expectedAlignment);
  expect(element.textContent).toBe(expectedText);
});

it('aligns a text like its Hebrew nested text, and starts it with a mark that has its own style', () => {
  InitLanguage('he');
  const { container } = render(
    <Text>
      <Text>25</Text>
      <Text> דקות</Text>
    </Text>,
  );
  const text = container.firstElementChild as Element;
  expect(getComputedStyle(text).textAlign).toBe('right');
  // The mark is a text node directly in the outer text. Inside the nested text, it would take on
  // that text's style and change the content of "25".
  expect(text.firstChild?.nodeType).toBe(Node.TEXT_NODE);
  expect(screen.getByText('25').textContent).toBe('25');
});

it('keeps English capitals on an Android phone in Turkish, which converts the letter i to İ', () => {
  const { container } = render(
    <Text style={[{ fontSize: 12 }, { textTransform: 'uppercase' }]}>Device</Text>,
  );
  // Does what a phone in Turkish would do to the text. Letters that are already capitals stay as
  // they are, so this passes only if Text has converted them before.
  expect(container.textContent?.toLocaleUpperCase('tr')).toBe('DEVICE');
});

/**
 * This must be a word that gets invisible characters when displayed. Otherwise Text would set no
 * label, and the first two rows below would fail.
 */
const calories = 'カロリー';

it.each([
  ['a text with invisible characters', calories, calories],
  ['nested texts with invisible characters', [5, <Text key="unit">{calories}</Text>], `5${calories}`],
  ['a text without invisible characters', 'Puls', null],
  ['a text with a link', <LinkText key="link">{calories}</LinkText>, null],
])(
  'passes the original text to screen readers on phones only if necessary: %s',
  (_, children, expectedLabel) => {
    const { container } = render(<Text>{children}</Text>);
    expect(container.firstElementChild?.getAttribute('aria-label')).toBe(expectedLabel);
  },
);

it('replaces the native view if the new text needs no label, because Android keeps the previous one', () => {
  const { container, rerender } = render(<Text>{calories}</Text>);
  const previousView = container.firstElementChild;
  rerender(<Text>Puls</Text>);
  // Compares the elements themselves: the `key` changes from 'labelled' to undefined, so React
  // creates a new one instead of updating the old one.
  expect(container.firstElementChild).not.toBe(previousView);
});
