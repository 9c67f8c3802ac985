import { createTestNavigation } from '../../app/navigation/testing';
import { Iot } from '../../platform/native/Iot';
import { type FAQListParams, FAQListScreen, getVisibleSections } from './FAQListScreen';
import { categoryId_2, firstIds, secondIds } from './FAQPresenter';
import { parseArticle } from './parseArticle';

const mockPost = jest.fn();
jest.mock('../../cloud/http', () => ({
  ...jest.requireActual('../../cloud/http'),
  HttpPost: (...args: unknown[]) => mockPost(...args),
}));

beforeEach(() => {
  mockPost.mockReset();
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.spyOn(console, 'debug').mockImplementation();
});

it('reads texts and safe links from an article, but no scripts', () => {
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

const deviceItem = { pid: '888612945', name: 'WATCH KESTO 2', categoryId: categoryId_2 };

function openListScreen() {
  const navigation = createTestNavigation({ deviceItem } satisfies FAQListParams);
  const listScreen = new FAQListScreen(navigation, 'de');
  listScreen.onMount();
  return { navigation, listScreen };
}

const waitForUpdates = () => new Promise((resolve) => setTimeout(resolve));
const createResponse = (data: unknown) => ({ code: '200', data, message: '' });

it('loads the sections and the articles of each section, until a request fails', async () => {
  const sections = [secondIds[2], 7, Number(secondIds[0]), secondIds[1]].map((id) => ({
    id,
    name: `n${id}`,
  }));
  mockPost.mockResolvedValueOnce(createResponse([null, ...sections]));
  mockPost.mockImplementation(async (url: string) => {
    const [id] = /\d+$/.exec(url) ?? [];
    if (id === secondIds[1]) throw { message: 'away' };
    return createResponse([{ id: 1, title: `of ${id}`, body: '', section_id: id }, null]);
  });
  const { listScreen, navigation } = openListScreen();
  expect(listScreen.state.showLoadingDialog).toBe(true);
  await waitForUpdates();
  expect(mockPost.mock.calls.map(([url]) => url.split('/qiv/v1/')[1])).toEqual([
    `sections/language/de/categoryId/${categoryId_2}`,
    ...sections.map(({ id }) => `articles/language/de/sectionId/${id}`),
  ]);
  expect(listScreen.state).toMatchObject({
    showLoadingDialog: false,
    articlesFeature: [{ title: `of ${secondIds[0]}` }],
    articlesTrouble: [],
    articlesHow: [{ title: `of ${secondIds[2]}` }],
  });
  listScreen.openArticle({ id: 2, title: '', body: '', section_id: 'unknown' });
  expect(navigation.navigate).not.toHaveBeenCalled();
});

it.each([
  ['only two sections', [0, 1], 0, false],
  ['the sections for one of the two tabs', [0, 2, 'x'], 1, true],
  ['no sections for the tabs', [2, 'x', 'y'], 0, true],
])('shows the existing sections if there are %s', (_, sectionKeys, tabCount, hasHowToSection) => {
  const sections = sectionKeys.map((key) => ({ id: firstIds[Number(key)] ?? key, name: '' }));
  const visibleSections = getVisibleSections({ ...openListScreen().listScreen.state, sections }, firstIds);
  expect([visibleSections.tabs.length, visibleSections.howToSection !== undefined]).toEqual([
    tabCount,
    hasHowToSection,
  ]);
});
