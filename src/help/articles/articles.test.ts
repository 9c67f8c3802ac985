/*
 * Checks the article parser on HTML strings, and the three FAQ screens on what they show and where
 * they navigate. The screen tests mock the HTTP post, so a test first decides what the help centre
 * answers, then renders a screen and advances the fake clock until the answers have arrived.
 * Screens are compared as one string with their texts joined by " | ", so the order of the texts
 * matters as much as their wording.
 */
import { cleanup } from '@testing-library/react';
import { Image, Linking } from 'react-native';
import { defaultLanguage } from '../../app/context/language';
import { advanceTime, getScreenText, renderScreen, tap } from '../../app/navigation/screenTesting';
import { mockRequest } from '../../cloud/testing';
import { LOGIN_INFO, OTHER_WATCH, WATCH } from '../../device/testing';
import { Iot } from '../../platform/native/Iot';
import { FAQDeatilScreenView } from './FAQDeatilScreenView';
import { FAQDeviceTypeScreenView } from './FAQDeviceTypeScreenView';
import { FAQListScreenView } from './FAQListScreenView';
import type { FAQSection } from './FAQModel';
import { categoryId_1, categoryId_2, firstIds, secondIds } from './FAQPresenter';
import { parseArticle } from './parseArticle';

jest.mock('../../cloud/VmWatchFetchAccess');
/**
 * Jest moves the mock calls above the constants, and its factories may only use outer variables
 * whose names start with "mock". The arrow function in the factory reads this one only when a
 * request is made, by which time it has been assigned.
 */
const mockPost = jest.fn();
jest.mock('../../cloud/http', () => ({
  ...jest.requireActual('../../cloud/http'),
  HttpPost: (...args: unknown[]) => mockPost(...args),
}));

beforeEach(() => {
  jest.useFakeTimers();
  // Drops the implementation of the previous test too, so a test that loads a list has to call
  // mockHelpCentre first.
  mockPost.mockReset();
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.spyOn(console, 'debug').mockImplementation();
});

it('reads texts and safe links from an article, but no scripts', () => {
  // The script and the iframe vanish with their content. The second link is trimmed, fails the
  // check for web and mail addresses, and stays as text without `href`. The image has neither an
  // allowed URL nor an alternative text, so it leaves nothing behind.
  const html = `Hello &amp; <b>welcome</b><script>steal()</script>
    <h2>More</h2><ul><li><a href="https://a.example/x" onclick="steal()">here</a></li></ul>
    <p><a href=" javascript:steal()">or there</a><br><iframe src="x">no</iframe><img src=x onerror="steal()">end</p>`;
  expect(parseArticle(html)).toEqual([
    { kind: 'plain', runs: [{ text: 'Hello & ' }, { text: 'welcome', isBold: true }] },
    { kind: 'heading', runs: [{ text: 'More' }] },
    {
      kind: 'list item',
      marker: '•',
      blocks: [{ kind: 'plain', runs: [{ text: 'here', href: 'https://a.example/x' }] }],
    },
    { kind: 'paragraph', runs: [{ text: 'or there' }, { text: '\n' }, { text: 'end' }] },
  ]);
});

const createPlainBlock = (text: string) => ({ kind: 'plain', runs: [{ text }] });
const createParagraph = (text: string) => ({ kind: 'paragraph', runs: [{ text }] });

// In the first case, `start` is 3 and the items have the indexes 0 and 1, which gives "3." and
// "4."; the nested list is no `ol`, so its item gets a bullet. In the second, an empty cell stays
// as an empty array to keep the columns in place, but a row with nothing but blank cells is
// dropped. In the third, the image ends the paragraph, so the text after it lands in a plain
// block, and the final line break is trimmed.
it.each([
  [
    'numbers list items, which can contain paragraphs and lists',
    '<ol start="3"><li><p>Open</p><p>it</p></li> <li>Go<ul><li>on</li></ul></li></ol>',
    [
      { kind: 'list item', marker: '3.', blocks: [createParagraph('Open'), createParagraph('it')] },
      {
        kind: 'list item',
        marker: '4.',
        blocks: [
          createPlainBlock('Go'),
          { kind: 'list item', marker: '•', blocks: [createPlainBlock('on')] },
        ],
      },
    ],
  ],
  [
    'keeps all cells of a table, even empty ones',
    '<table><tbody><tr><td></td><td>1</td></tr><tr><td> </td></tr></tbody></table>',
    [{ kind: 'table row', cells: [[], [createPlainBlock('1')]] }],
  ],
  [
    'shows images from safe URLs, and the alternative text of others',
    '<p>Tap<img src="https://a.example/1.png" alt="+" width="90"> or <img src="data:x" alt="minus"><br></p>',
    [
      createParagraph('Tap'),
      { kind: 'image', url: 'https://a.example/1.png', altText: '+', width: 90 },
      { kind: 'plain', runs: [{ text: 'or ' }, { text: 'minus' }] },
    ],
  ],
])('%s', (_, html, blocks) => expect(parseArticle(html)).toEqual(blocks));

const watch = { pid: WATCH.pid, name: 'WATCH KESTO', categoryId: categoryId_1 };
const secondWatch = { pid: OTHER_WATCH.pid, name: 'WATCH KESTO 2', categoryId: categoryId_2 };

async function openList(deviceItem = secondWatch) {
  const navigation = renderScreen(FAQListScreenView, { deviceItem, loginInfo: LOGIN_INFO });
  // This has to be read before time advances, because the requests are still pending only until
  // then.
  expect(getScreenText()).toBe('(loading) | Loading...');
  await advanceTime();
  return navigation;
}

const createResponse = (data: unknown) => ({ code: '200', data, message: '' });

/** Lets the help centre return these sections, and two articles for each. */
function mockHelpCentre(sections: FAQSection[]): void {
  mockPost.mockImplementation(async (url: string) => {
    // The null entries here and among the articles check that the screens skip gaps in a response.
    if (url.includes('/sections/')) return createResponse([null, ...sections]);
    // Article URLs end with the id of their section, so the titles show which request they came
    // from. The id is a string here, even where the section itself has a number.
    const [id] = /\d+$/.exec(url) ?? [];
    const articles = ['Article', 'Tip'].map((kind, index) => ({
      id: index,
      title: `${kind} ${id}`,
      body: `Text of ${kind} ${id}`,
      section_id: id,
    }));
    return createResponse([...articles, null]);
  });
}

it('loads the sections and the articles of each section, until a request fails', async () => {
  // The order differs from that of the tabs, 7 belongs to no known section, and one id is a number
  // instead of a string. The section whose request fails comes last, so the others have been
  // loaded by then.
  const sections = [secondIds[2], 7, Number(secondIds[0]), secondIds[1]].map((id) => ({
    id: id ?? '',
    name: `Section ${id}`,
  }));
  mockHelpCentre(sections);
  // Has to be taken before the mock is replaced. Looked up inside the new implementation, it would
  // return that implementation and call itself forever.
  const respond = mockPost.getMockImplementation();
  mockPost.mockImplementation(async (url: string) => {
    if (url.endsWith(String(secondIds[1]))) throw { message: 'away' };
    return respond?.(url);
  });
  jest.replaceProperty(defaultLanguage, 'languageId', 'de');
  await openList();
  expect(mockPost.mock.calls.map(([url]) => url.split('/qiv/v1/')[1])).toEqual([
    `sections/language/de/categoryId/${categoryId_2}`,
    ...sections.map(({ id }) => `articles/language/de/sectionId/${id}`),
  ]);
  const [featureId, troubleId, howToId] = secondIds;
  const tabs = `Section ${featureId} | Section ${troubleId}`;
  const howToArticles = `Section ${howToId} | Article ${howToId} | Tip ${howToId}`;
  const error = 'Operation failed. Please try again.';
  // Articles loaded before the failure stay visible next to the error. The tabs follow the order
  // of `secondIds`, not that of the response, and section 7 doesn't appear.
  expect(getScreenText()).toBe(
    `WATCH KESTO 2 | ${error} | ${tabs} | Article ${featureId} | Tip ${featureId} | ${howToArticles}`,
  );
  // All requests succeed from here on, so tapping the error loads the list again and the message
  // disappears.
  mockHelpCentre(sections);
  await tap(error, `Section ${troubleId}`);
  expect(getScreenText()).toBe(
    `WATCH KESTO 2 | ${tabs} | Article ${troubleId} | Tip ${troubleId} | ${howToArticles}`,
  );
});

it('does not open an article whose section is unknown', async () => {
  mockHelpCentre(secondIds.map((id) => ({ id, name: `Section ${id}` })));
  const respond = mockPost.getMockImplementation();
  mockPost.mockImplementation(async (url: string) => {
    const response = await respond?.(url);
    // Sections have no `section_id` and gaps are null, so only articles are changed. They are
    // created anew for each request, which keeps the change out of the shared data.
    for (const item of response.data) if (item?.section_id) item.section_id = 'unknown';
    return response;
  });
  const { navigate } = await openList();
  await tap(`Article ${secondIds[0]}`);
  expect(navigate).not.toHaveBeenCalled();
});

it.each([
  ['only two sections', [0, 1], []],
  [
    'the sections for one of the two tabs',
    [0, 2, 'x'],
    ['0', 'Article 0', 'Tip 0', '2', 'Article 2', 'Tip 2'],
  ],
  ['no sections for the tabs', [2, 'x', 'y'], ['2', 'Article 2', 'Tip 2']],
])('shows the existing sections if there are %s', async (_, sectionKeys, expectedTexts) => {
  // A number picks a known id. A letter becomes NaN, finds nothing in `firstIds` and is used as an
  // id itself, which makes an unknown section.
  mockHelpCentre(sectionKeys.map((key) => ({ id: firstIds[Number(key)] ?? key, name: String(key) })));
  await openList(watch);
  // Turns each id in a title back into its index, such as "Tip 2" for the third id, so the
  // expected texts don't depend on the real ids.
  const shownTexts = getScreenText().replaceAll(/(?<=Article |Tip )\d+/g, (id) =>
    String(firstIds.indexOf(id)),
  );
  expect(shownTexts.split(' | ')).toEqual(['WATCH KESTO', ...expectedTexts]);
});

it.each([
  ['WATCH KESTO', firstIds],
  ['WATCH KESTO 2', secondIds],
])('opens the selected article about %s, and then the feedback form', async (watchName, sectionIds) => {
  mockRequest('_getVmProductList', () => []);
  mockHelpCentre(sectionIds.map((id) => ({ id, name: `Section ${id}` })));
  const loginInfo = LOGIN_INFO;
  const { navigate } = renderScreen(FAQDeviceTypeScreenView, { loginInfo });
  expect(getScreenText()).toBe(
    'FAQ | Choose your watch to find answers about it. | WATCH KESTO | WATCH KESTO 2',
  );
  await tap(watchName);
  expect(navigate.mock.calls).toEqual([['faqListScreen', expect.objectContaining({ loginInfo })]]);
  cleanup();
  // Each screen gets exactly the parameters that the previous one passed to `navigate`, so the
  // test also covers what they hand over. The cleanup before it removes the old screen, whose
  // texts would otherwise be found as well.
  const list = renderScreen(FAQListScreenView, navigate.mock.lastCall?.[1]);
  await advanceTime();
  await tap(`Section ${sectionIds[1]}`, `Tip ${sectionIds[1]}`);
  expect(list.navigate.mock.calls).toEqual([['faqDeatilScreen', expect.objectContaining({ loginInfo })]]);
  cleanup();
  const article = renderScreen(FAQDeatilScreenView, list.navigate.mock.lastCall?.[1]);
  expect(getScreenText()).toBe(
    `Section ${sectionIds[1]} | Tip ${sectionIds[1]} | Text of Tip ${sectionIds[1]} | Give feedback`,
  );
  await tap('Give feedback');
  expect(article.navigate.mock.calls).toEqual([['userFeedbackScreen', { loginInfo }]]);
});

it('shows lists, tables, images and links of an article, and opens a link', async () => {
  const openLink = jest.spyOn(Linking, 'openURL').mockResolvedValue(true);
  // The image has no width of its own in the article, so its size is looked up. The stub answers
  // at once with 200 by 100.
  jest.spyOn(Image, 'getSize').mockImplementation((_, onSuccess) => onSuccess?.(200, 100));
  const body = '<ol><li>Open</li><li>Read <a href="https://a.example/x">this</a></li></ol>';
  const table = '<table><tr><td>Hold</td><td>Restart</td></tr></table>';
  const image = '<img src="https://a.example/1.png" alt="The button">';
  const article = { id: 1, title: 'Title', body: body + table + image, section_id: 2 };
  renderScreen(FAQDeatilScreenView, { article, section: { id: 2, name: 'Section' } });
  expect(getScreenText()).toBe(
    'Section | Title | 1. | Open | 2. | Read | this | Hold | Restart | Give feedback',
  );
  expect(document.querySelector('img[src="https://a.example/1.png"]')).not.toBeNull();
  await tap('this');
  expect(openLink.mock.calls).toEqual([['https://a.example/x']]);
});
