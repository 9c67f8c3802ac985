import { createTestNavigation } from '../../app/navigation/testing';
import * as toast from '../../app/widgets/toast';
import { getCurrentSession, startUserSession } from '../../cloud/UserSession';
import { FileStore } from '../../platform/FileStore';
import { Iot } from '../../platform/native/Iot';
import { getFeedbackDraft, hasUnsentFeedback } from './FeedbackDraft';
import { FeedbackSelectCategoryScreen, getHelpdeskLanguage } from './FeedbackSelectCategoryScreen';
import { _onParseCategory } from './feedbackOptions';
import { addToScreenshots, uploadScreenshot } from './screenshots';
import { createTicket, type Feedback } from './ticket';
import { UserFeedbackScreen } from './UserFeedbackScreen';

const mockPost = jest.fn();
jest.mock('../../cloud/http', () => ({
  ...jest.requireActual('../../cloud/http'),
  HttpPost: (...args: unknown[]) => mockPost(...args),
}));

const waitForUpdates = () => new Promise((resolve) => setTimeout(resolve, 5));
let toastMock: jest.SpyInstance;

beforeEach(() => {
  startUserSession();
  mockPost.mockReset();
  toastMock = jest.spyOn(toast, 'toastShort').mockReturnValue(undefined as never);
  toastMock.mockClear();
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.spyOn(Iot.appManager, 'getVersion').mockResolvedValue('3.1');
});

const completeInput = {
  userNameText: 'Ada',
  userEmailText: 'ada@mail.example',
  deviceModel: 'KESTO',
  deviceCategory: 'Kesto',
  feedbackCategory: 'Battery',
  descriptionContent: 'It sleeps',
};

describe('a ticket', () => {
  const createScreenshot = (link: string) => ({ uri: '', link });
  const category = { tag_id1: 9, tag_value1: 'battery' };
  const feedback: Feedback = {
    ...completeInput,
    tabIndex: 1,
    screenshots: [createScreenshot('a'), createScreenshot('b')],
    feedbackSuggestBean: {},
    categoryItemBean: category,
  };
  const createVersionField = (text: string) => ({ id: 4414912943121, value: [text] });
  const languageField = { id: 4413352060305, value: ['chinese'] };

  it.each<[string, Partial<Feedback>, string, object[]]>([
    [
      'an issue',
      { appVersion: '3.1' },
      'TechnicalSupport',
      [{ id: 9, value: ['battery'] }, createVersionField('app version 3.1')],
    ],
    [
      'an issue without a category from its tab',
      { categoryItemBean: {} },
      'TechnicalSupport',
      [createVersionField('app version ')],
    ],
    [
      'a suggestion without a topic from its tab',
      { tabIndex: 0 },
      'SuggestionOtherComplaint',
      [createVersionField('app version ')],
    ],
  ])('contains %s', (_, changes, inquiryType, fields) => {
    expect(createTicket({ ...feedback, ...changes })).toEqual({
      inquiryType,
      body: {
        comment: { body: 'It sleeps.a,b' },
        custom_fields: [...fields, languageField],
        requester: { email: 'ada@mail.example', name: 'Ada' },
      },
    });
  });
});

describe('the form', () => {
  function openForm(input: object = completeInput) {
    const navigation = createTestNavigation();
    const form = new UserFeedbackScreen(navigation);
    form.onMount();
    getFeedbackDraft(getCurrentSession()).update(input);
    return { navigation, form };
  }

  it.each([
    ['', ''],
    ['A da', 'Ada'],
    ['小ㄇㄧˇ', '小ㄇㄧˇ'],
    ['さとーｋ', 'さとーｋ'],
    ["xi'an", "xi'an"],
    ['a-b', undefined],
    ['김', undefined],
    ['é', undefined],
    ['x'.repeat(21), undefined],
  ])('changes the entered name "%s" to: %s', (typedName, expectedName) => {
    const { form } = openForm({ userNameText: 'old' });
    form._onUserName(typedName);
    expect(form.state.feedback.userNameText).toBe(expectedName ?? 'old');
    expect(toastMock).toHaveBeenCalledTimes(expectedName === undefined ? 1 : 0);
  });

  it('removes spaces around the email address', () => {
    const { form } = openForm();
    form._onUserEmail(' eve@mail.example ');
    expect(form.state.feedback.userEmailText).toBe('eve@mail.example');
  });

  it.each([
    ['userNameText', ''],
    ['userNameText', '小ㄇㄧˇ'],
    ['userEmailText', ''],
    ['deviceCategory', ''],
    ['feedbackCategory', ''],
    ['descriptionContent', ''],
  ])('sends nothing if %s is "%s"', async (field, value) => {
    await openForm({ ...completeInput, [field]: value }).form._onSubmitFeedback();
    expect(mockPost).not.toHaveBeenCalled();
    expect(toastMock).toHaveBeenCalledTimes(1);
  });

  it.each([
    ['accepted', { code: '200', message: '', data: null }, 1],
    ['rejected', { code: 5001, message: 'no', data: null }, 0],
  ])('sends feedback once, and thanks the user only if it was %s', async (_, response, thanksCount) => {
    mockPost.mockImplementation(async () => response);
    const { form, navigation } = openForm();
    await Promise.all([form._onSubmitFeedback(), form._onSubmitFeedback()]);
    expect(mockPost).toHaveBeenCalledTimes(1);
    expect(navigation.navigate).toHaveBeenCalledTimes(thanksCount);
    expect(form.state).toMatchObject({ isSending: false, loading: false });
    expect(form.state.feedback.descriptionContent).toBe(thanksCount ? '' : completeInput.descriptionContent);
  });

  it.each([
    ['is sent', '200', 'Thank you for your feedback', ''],
    ['is rejected', '500', 'Request failed', 'It sleeps'],
  ])(
    'shows the result after the form was closed if the feedback %s, and keeps only unsent input',
    async (...row) => {
      const [, code, expectedMessage, expectedDescription] = row;
      let respond = (_reply: object) => {};
      mockPost.mockReturnValue(
        new Promise((resolve) => {
          respond = resolve;
        }),
      );
      const { form, navigation } = openForm();
      const submitPromise = form._onSubmitFeedback();
      form._editBack();
      expect(form.state).toMatchObject({ loading: false, isSending: true });
      expect(navigation.pop).not.toHaveBeenCalled();
      form._editBack();
      expect(navigation.pop).toHaveBeenCalled();
      form.onUnmount();

      const reopenedForm = openForm({}).form;
      expect(reopenedForm.state).toMatchObject({ isSending: true, feedback: completeInput });
      respond({ code, data: null });
      await submitPromise;
      expect(toastMock.mock.calls).toEqual([[expectedMessage]]);
      expect(reopenedForm.state).toMatchObject({
        isSending: false,
        feedback: { descriptionContent: expectedDescription },
      });
      startUserSession();
      expect(openForm({}).form.state.feedback.descriptionContent).toBe('');
    },
  );
});

it('clears what was sent, and keeps changes made in the meantime', async () => {
  const createScreenshot = (name: string) => ({ uri: name, link: name });
  const [sentScreenshot, addedScreenshot] = [createScreenshot('sent'), createScreenshot('added')];
  let respond = (_reply: object) => {};
  const responsePromise = new Promise((resolve) => {
    respond = resolve;
  });
  mockPost.mockReturnValue(responsePromise);
  const draft = getFeedbackDraft(getCurrentSession());
  draft.update({ ...completeInput, tabIndex: 1, screenshots: [sentScreenshot] });
  const sendPromise = draft.send('3.1');
  draft.update({
    userNameText: 'Eve',
    feedbackCategory: 'Strap',
    screenshots: [sentScreenshot, addedScreenshot],
  });
  respond({ code: '200', data: null });
  await sendPromise;
  expect(draft.store.getState().feedback).toMatchObject({
    userNameText: 'Eve',
    userEmailText: '',
    tabIndex: 1,
    feedbackCategory: 'Strap',
    descriptionContent: '',
    screenshots: [addedScreenshot],
  });
});

it.each([
  ['a description', { descriptionContent: 'It sleeps' }, { descriptionContent: '' }],
  ['a screenshot', { screenshots: [{ uri: 'a', link: 'b' }] }, { screenshots: [] }],
])(
  'counts %s as unsent feedback until the user has deleted it, but not a name or a product',
  (_, input, emptyInput) => {
    const draft = getFeedbackDraft(getCurrentSession());
    draft.update({ userNameText: 'Eve', deviceModel: 'KESTO', deviceCategory: 'Kesto' });
    expect(hasUnsentFeedback()).toBe(false);
    draft.update(input);
    expect(hasUnsentFeedback()).toBe(true);
    draft.update(emptyInput);
    expect(hasUnsentFeedback()).toBe(false);
  },
);

it('waits for the screenshot before sending, and deletes its file afterwards', async () => {
  const removeFile = jest.spyOn(FileStore, 'remove').mockResolvedValue();
  jest.spyOn(FileStore, 'getSize').mockResolvedValue(9);
  jest.spyOn(Iot.appManager, 'uploadImage').mockResolvedValue(true);
  const upload = { headers: {}, url: 'store', token: 't' };
  mockPost
    .mockResolvedValueOnce({ code: '200', data: { upload } })
    .mockResolvedValue({ code: '200', data: 'link' });
  const draft = getFeedbackDraft(getCurrentSession());
  const uploadPromise = draft.addScreenshot('picture');
  expect(hasUnsentFeedback()).toBe(true);
  draft.update(completeInput);
  const form = new UserFeedbackScreen(createTestNavigation());
  form.onMount();
  await form._onSubmitFeedback();
  await uploadPromise;
  expect(mockPost).toHaveBeenCalledTimes(2);
  expect(removeFile).not.toHaveBeenCalled();
  await form._onSubmitFeedback();
  expect(mockPost.mock.calls[2]?.[1].comment.body).toBe('It sleeps.link');
  expect(removeFile.mock.calls).toEqual([['picture']]);
  expect(hasUnsentFeedback()).toBe(false);
});

it('deletes the files of removed and failed screenshots, and the others when the session ends', async () => {
  const removeFile = jest.spyOn(FileStore, 'remove').mockResolvedValue();
  const takeRemovedFiles = () => removeFile.mock.calls.splice(0).flat();
  removeFile.mockClear();
  const draft = getFeedbackDraft(getCurrentSession());
  draft.update({ screenshots: ['a', 'b'].map((name) => ({ uri: name, link: name })) });
  const form = new UserFeedbackScreen(createTestNavigation());
  form._onDeletePic(0);
  // The second tap of a double tap would hit the next screenshot or the button to add one.
  form._onDeletePic(0);
  form.openImageSourceDialog();
  expect([takeRemovedFiles(), form.state.showTakePicDialog]).toEqual([['a'], false]);
  mockPost.mockRejectedValue(new Error('no network'));
  await draft.addScreenshot('c');
  expect(takeRemovedFiles()).toEqual(['c']);
  expect(toastMock.mock.calls).toEqual([['Request failed']]);
  startUserSession();
  expect(takeRemovedFiles()).toEqual(['b']);
});

it.each([
  [2_097_152, 'link'],
  [2_097_153, undefined],
])('uploads a screenshot of %i bytes: %s', async (size, link) => {
  jest.spyOn(FileStore, 'getSize').mockResolvedValue(size);
  jest.spyOn(Iot.appManager, 'uploadImage').mockResolvedValue(true);
  const upload = { headers: {}, url: 'store', token: 't' };
  mockPost
    .mockResolvedValueOnce({ code: '200', data: { upload } })
    .mockResolvedValueOnce({ code: '200', data: 'link' });
  expect((await uploadScreenshot('picture'))?.link).toBe(link);
});

it('replaces the third screenshot when a fourth is added', () => {
  const screenshots = ['a', 'b', 'c', 'd'].map((link) => ({ uri: '', link }));
  const keptScreenshots = screenshots.reduce(addToScreenshots, [] as typeof screenshots);
  expect(keptScreenshots.map(({ link }) => link)).toEqual(['a', 'b', 'd']);
});

it('groups issues by title, and returns the last selected issue even after its section was collapsed', async () => {
  const createIssue = (title: string, content: string) => ({ title, content, tag_id1: 1, tag_value1: 'v' });
  const issues = [createIssue('B', '1'), createIssue('A', '2'), createIssue('B', '3')];
  expect(_onParseCategory(issues).map(({ title, data }) => [title, data.length])).toEqual([
    ['B', 2],
    ['A', 1],
  ]);
  mockPost.mockResolvedValue({ code: '200', data: issues });
  const onSelect = jest.fn();
  const navigation = createTestNavigation({ model: 'KESTO', onChooseFeedbackCategoryFun: onSelect });
  const picker = new FeedbackSelectCategoryScreen(navigation, 'fil');
  picker.onMount();
  await waitForUpdates();
  const getFirstSection = () => picker.state.sections[0] as (typeof picker.state.sections)[number];
  picker.toggleSection(getFirstSection());
  picker.selectItem(getFirstSection(), getFirstSection().data[1] as never);
  picker.toggleSection(getFirstSection());
  picker.toggleSection(getFirstSection());
  expect(getFirstSection().data.some(({ isSelected }) => isSelected)).toBe(false);
  picker._editBack();
  expect(onSelect.mock.calls[0][0]).toMatchObject({ content: '3' });
});

it.each([
  ['ar', 'ar-ae'],
  ['fil', 'en-us'],
  ['zh-HK', 'zh-hk'],
])("maps the app's language %s to the helpdesk's language %s", (id, language) =>
  expect(getHelpdeskLanguage(id)).toBe(language),
);
