/*
 * Tries the text checker on small pages in a real browser, since only a browser's layout tells
 * whether a text fits. One page is reused: each case replaces its content, runs the checker in it
 * and compares the problems found.
 */
import { type Browser, chromium, type Page } from 'playwright-core';
import { PageTexts } from '../tools/textLayout/PageTexts';

let browser: Browser;
let page: Page;

beforeAll(async () => {
  browser = await chromium.launch({ executablePath: process.env.JOURNEY_BROWSER });
  // The width matters: a text with a left margin of 250 px has only 50 px left before the edge.
  page = await browser.newPage({ viewport: { width: 300, height: 600 } });
});
afterAll(() => browser.close());

const LONG_TEXT = 'one two three four five';
const ellipsis = 'overflow: hidden; text-overflow: ellipsis; white-space: nowrap';
const twoLines =
  'overflow: hidden; display: -webkit-box; -webkit-line-clamp: 2; -webkit-box-orient: vertical';

// Each row holds a name, the HTML and the expected problem, or undefined if the text must pass.
it.each([
  ['a text that fits', `<p>${LONG_TEXT}</p>`, undefined],
  ['an ellipsis', `<p style="width: 60px; ${ellipsis}">${LONG_TEXT}</p>`, 'cut off with an ellipsis'],
  ['more lines than allowed', `<p style="width: 60px; ${twoLines}">${LONG_TEXT}</p>`, 'cut off'],
  ['as many lines as allowed', `<p style="width: 110px; ${twoLines}">${LONG_TEXT}</p>`, undefined],
  [
    'the edge of the screen',
    `<p style="margin-left: 250px; white-space: nowrap">${LONG_TEXT}</p>`,
    'cut off',
  ],
  [
    'a list that scrolls',
    `<div style="width: 60px; overflow: auto; white-space: nowrap">${LONG_TEXT}</div>`,
    undefined,
  ],
  [
    'a page outside the screen',
    `<div style="overflow: hidden"><p style="position: relative; left: 300px">${LONG_TEXT}</p></div>`,
    undefined,
  ],
  [
    'a button that is too narrow',
    '<div style="width: 60px"><b>Snowboarding</b></div>',
    'wider than its place',
  ],
  [
    'a word that is too long',
    '<p style="width: 60px; overflow-wrap: anywhere">Snowboarding</p>',
    expect.stringMatching(/^broken word: Snow\w*\|\w*ing$/),
  ],
  ['a soft hyphen', '<p style="width: 80px">Snow&shy;boarding</p>', undefined],
  ['Japanese', '<p style="width: 60px">ヤヤヤヤヤヤヤヤ</p>', undefined],
  ['a long placeholder', `<input style="width: 60px" placeholder="${LONG_TEXT}">`, 'cut off'],
])('detects whether a text fits: %s', async (_, html, problem) => {
  // Without a margin, positions count from the edge of the screen.
  await page.setContent(`<body style="margin: 0; font: 16px sans-serif">${html}</body>`);
  // Inserting the class into the string yields its source code, which the page evaluates. The
  // class therefore can't use anything from outside itself.
  const problems = await page.evaluate(`new (${PageTexts})().findProblems()`);
  // A problem must be reported exactly once.
  expect(problems).toEqual(problem ? [{ text: expect.any(String), problem }] : []);
});
