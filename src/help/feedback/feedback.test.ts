import { createTestNavigation } from '../../app/navigation/testing';
import * as toast from '../../app/widgets/toast';
import { getCurrentSession, startUserSession } from '../../cloud/UserSession';
import { FileStore } from '../../platform/FileStore';
import { Iot } from '../../platform/native/Iot';
import { _onParseCategory } from './choices';
import { draftOf } from './FeedbackDraft';
import { FeedbackSelectCategoryScreen, helpdeskLanguage } from './FeedbackSelectCategoryScreen';
import { storeScreenshot, withScreenshot } from './screenshots';
import { type Feedback, ticketOf } from './ticket';
import { UserFeedbackScreen } from './UserFeedbackScreen';

const mockPost = jest.fn();
jest.mock('../../cloud/http', () => ({
  ...jest.requireActual('../../cloud/http'),
  HttpPost: (...args: unknown[]) => mockPost(...args),
}));

const settle = () => new Promise((resolve) => setTimeout(resolve, 5));
let toasts: jest.SpyInstance;

beforeEach(() => {
  startUserSession();
  mockPost.mockReset();
  toasts = jest.spyOn(toast, 'toastShort').mockReturnValue(undefined as never);
  toasts.mockClear();
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.spyOn(Iot.appManager, 'getVersion').mockResolvedValue('3.1');
});

const complete = {
  userNameText: 'Ada',
  userEmailText: 'ada@mail.example',
  deviceModel: 'KESTO',
  deviceCategory: 'Kesto',
  feedbackCategory: 'Battery',
  descriptionContent: 'It sleeps',
};

describe('a ticket', () => {
  const shot = (link: string) => ({ uri: '', link });
  const category = { tag_id1: 9, tag_value1: 'battery' };
  const feedback: Feedback = {
    ...complete,
    tabIndex: 1,
    screenshots: [shot('a'), shot('b')],
    feedbackSuggestBean: {},
    categoryItemBean: category,
  };
  const version = (text: string) => ({ id: 4414912943121, value: [text] });
  const language = { id: 4413352060305, value: ['chinese'] };

  it.each<[string, Partial<Feedback>, string, object[]]>([
    [
      'an issue',
      { appVersion: '3.1' },
      'TechnicalSupport',
      [{ id: 9, value: ['battery'] }, version('app version 3.1')],
    ],
    ['an issue of the other tab', { categoryItemBean: {} }, 'TechnicalSupport', [version('app version ')]],
    ['a suggestion of the other tab', { tabIndex: 0 }, 'SuggestionOtherComplaint', [version('app version ')]],
  ])('tells of %s', (_, changes, inquiryType, fields) => {
    expect(ticketOf({ ...feedback, ...changes })).toEqual({
      inquiryType,
      body: {
        comment: { body: 'It sleeps.a,b' },
        custom_fields: [...fields, language],
        requester: { email: 'ada@mail.example', name: 'Ada' },
      },
    });
  });
});

describe('the form', () => {
  function openForm(entered: object = complete) {
    const navigation = createTestNavigation();
    const form = new UserFeedbackScreen(navigation);
    form.onMount();
    draftOf(getCurrentSession()).change(entered);
    return { navigation, form };
  }

  it.each([
    ['', ''],
    ['A da', 'Ada'],
    ['a-b', undefined],
    ['é', undefined],
    ['x'.repeat(21), undefined],
  ])('makes of the typed name "%s": %s', (typed, taken) => {
    const { form } = openForm({ userNameText: 'old' });
    form._onUserName(typed);
    expect(form.state.feedback.userNameText).toBe(taken ?? 'old');
    expect(toasts).toHaveBeenCalledTimes(taken === undefined ? 1 : 0);
  });

  it.each(['userNameText', 'userEmailText', 'deviceCategory', 'feedbackCategory', 'descriptionContent'])(
    'sends nothing without %s',
    async (field) => {
      await openForm({ ...complete, [field]: '' }).form._onSubmitFeedback();
      expect(mockPost).not.toHaveBeenCalled();
      expect(toasts).toHaveBeenCalledTimes(1);
    },
  );

  it.each([
    ['accepted', { code: '200', message: '', data: null }, 1],
    ['refused in a reply', { code: 5001, message: 'no', data: null }, 0],
  ])('thanks only for a ticket that was %s, and sends it once', async (_, reply, thanks) => {
    mockPost.mockImplementation(async () => reply);
    const { form, navigation } = openForm();
    await Promise.all([form._onSubmitFeedback(), form._onSubmitFeedback()]);
    expect(mockPost).toHaveBeenCalledTimes(1);
    expect(navigation.navigate).toHaveBeenCalledTimes(thanks);
    expect(form.state).toMatchObject({ isSending: false, loading: false });
    expect(form.state.feedback.descriptionContent).toBe(thanks ? '' : complete.descriptionContent);
  });

  it.each([
    ['arrives', '200', 'Thank you for your feedback', ''],
    ['is refused', '500', 'Request failed', 'It sleeps'],
  ])('tells who has left it that the ticket %s, and keeps only what has not arrived', async (...row) => {
    const [, code, told, kept] = row;
    let answer = (_reply: object) => {};
    mockPost.mockReturnValue(
      new Promise((resolve) => {
        answer = resolve;
      }),
    );
    const { form, navigation } = openForm();
    const sent = form._onSubmitFeedback();
    form._editBack();
    expect(form.state).toMatchObject({ loading: false, isSending: true });
    expect(navigation.pop).not.toHaveBeenCalled();
    form._editBack();
    expect(navigation.pop).toHaveBeenCalled();
    form.onUnmount();

    const next = openForm({}).form;
    expect(next.state).toMatchObject({ isSending: true, feedback: complete });
    answer({ code, data: null });
    await sent;
    expect(toasts.mock.calls).toEqual([[told]]);
    expect(next.state).toMatchObject({ isSending: false, feedback: { descriptionContent: kept } });
    startUserSession();
    expect(openForm({}).form.state.feedback.descriptionContent).toBe('');
  });
});

it('keeps what was changed while the ticket travelled, and nothing that was sent', async () => {
  const shot = (name: string) => ({ uri: name, link: name });
  const [sent, added] = [shot('sent'), shot('added')];
  let answer = (_reply: object) => {};
  const reply = new Promise((resolve) => {
    answer = resolve;
  });
  mockPost.mockReturnValue(reply);
  const draft = draftOf(getCurrentSession());
  draft.change({ ...complete, tabIndex: 1, screenshots: [sent] });
  const sending = draft.send('3.1');
  draft.change({ userNameText: 'Eve', feedbackCategory: 'Strap', screenshots: [sent, added] });
  answer({ code: '200', data: null });
  await sending;
  expect(draft.store.getState().feedback).toMatchObject({
    userNameText: 'Eve',
    userEmailText: '',
    tabIndex: 1,
    feedbackCategory: 'Strap',
    descriptionContent: '',
    screenshots: [added],
  });
});

it('sends no ticket ahead of its picture, and removes the picture with it', async () => {
  const remove = jest.spyOn(FileStore, 'remove').mockResolvedValue();
  jest.spyOn(FileStore, 'size').mockResolvedValue(9);
  jest.spyOn(Iot.appManager, 'uploadImage').mockResolvedValue(true);
  const upload = { headers: {}, url: 'store', token: 't' };
  mockPost
    .mockResolvedValueOnce({ code: '200', data: { upload } })
    .mockResolvedValue({ code: '200', data: 'link' });
  const draft = draftOf(getCurrentSession());
  draft.change(complete);
  const form = new UserFeedbackScreen(createTestNavigation());
  form.onMount();
  const arrival = draft.addScreenshot('picture');
  await form._onSubmitFeedback();
  await arrival;
  expect(mockPost).toHaveBeenCalledTimes(2);
  expect(remove).not.toHaveBeenCalled();
  await form._onSubmitFeedback();
  expect(mockPost.mock.calls[2]?.[1].comment.body).toBe('It sleeps.link');
  expect(remove.mock.calls).toEqual([['picture']]);
});

it('leaves no picture on the phone that was deleted, has not arrived, or outlives its session', async () => {
  const remove = jest.spyOn(FileStore, 'remove').mockResolvedValue();
  const removed = () => remove.mock.calls.splice(0).flat();
  remove.mockClear();
  const draft = draftOf(getCurrentSession());
  draft.change({ screenshots: ['a', 'b'].map((name) => ({ uri: name, link: name })) });
  const form = new UserFeedbackScreen(createTestNavigation());
  form._onDeletePic(0);
  // The second touch of a double tap meets the next picture, or the place for one.
  form._onDeletePic(0);
  form.askForSource();
  expect([removed(), form.state.showTakePicDialog]).toEqual([['a'], false]);
  mockPost.mockRejectedValue(new Error('no network'));
  await draft.addScreenshot('c');
  expect(removed()).toEqual(['c']);
  startUserSession();
  expect(removed()).toEqual(['b']);
});

it.each([
  [2_097_152, 'link'],
  [2_097_153, undefined],
])('brings a picture of %i bytes to the helpdesk: %s', async (size, link) => {
  jest.spyOn(FileStore, 'size').mockResolvedValue(size);
  jest.spyOn(Iot.appManager, 'uploadImage').mockResolvedValue(true);
  const upload = { headers: {}, url: 'store', token: 't' };
  mockPost
    .mockResolvedValueOnce({ code: '200', data: { upload } })
    .mockResolvedValueOnce({ code: '200', data: 'link' });
  expect((await storeScreenshot('picture'))?.link).toBe(link);
});

it('puts a fourth picture in the place of the third', () => {
  const shots = ['a', 'b', 'c', 'd'].map((link) => ({ uri: '', link }));
  const kept = shots.reduce(withScreenshot, [] as typeof shots);
  expect(kept.map(({ link }) => link)).toEqual(['a', 'b', 'd']);
});

it('groups issues by title, forgets a mark with its section, and hands over the last choice', async () => {
  const issue = (title: string, content: string) => ({ title, content, tag_id1: 1, tag_value1: 'v' });
  const issues = [issue('B', '1'), issue('A', '2'), issue('B', '3')];
  expect(_onParseCategory(issues).map(({ title, data }) => [title, data.length])).toEqual([
    ['B', 2],
    ['A', 1],
  ]);
  mockPost.mockResolvedValue({ code: '200', data: issues });
  const onChosen = jest.fn();
  const navigation = createTestNavigation({ model: 'KESTO', onChooseFeedbackCategoryFun: onChosen });
  const picker = new FeedbackSelectCategoryScreen(navigation, 'fil');
  picker.onMount();
  await settle();
  const section = () => picker.state.sections[0] as (typeof picker.state.sections)[number];
  picker.toggle(section());
  picker.choose(section(), section().data[1] as never);
  picker.toggle(section());
  picker.toggle(section());
  expect(section().data.some(({ isSelected }) => isSelected)).toBe(false);
  picker._editBack();
  expect(onChosen.mock.calls[0][0]).toMatchObject({ content: '3' });
});

it.each([
  ['ar', 'ar-ae'],
  ['fil', 'en-us'],
  ['zh-HK', 'zh-hk'],
])('asks for the issues of %s in %s', (id, language) => expect(helpdeskLanguage(id)).toBe(language));
