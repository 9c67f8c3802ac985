import { createTestNavigation } from '../../app/navigation/testing';
import { pickImage } from '../../app/widgets/pictures/pickImage';
import * as toast from '../../app/widgets/toast';
import { startUserSession } from '../../cloud/UserSession';
import { setConfirmHandler } from '../../platform/confirmDialog';
import { FileStore } from '../../platform/FileStore';
import { Iot } from '../../platform/native/Iot';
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

jest.mock('../../app/widgets/pictures/pickImage', () => ({
  ...jest.requireActual('../../app/widgets/pictures/pickImage'),
  pickImage: jest.fn(),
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
    form.setState({ feedback: { ...form.state.feedback, ...input } });
    const goBack = async () => {
      navigation.params.back?.();
      await waitForUpdates();
    };
    return { navigation, form, goBack };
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
    expect(form.state).toMatchObject({ loading: false, feedback: completeInput });
  });

  it.each([
    ['is sent', '200', 'Thank you for your feedback'],
    ['is rejected', '500', 'Request failed'],
  ])('shows the result after the user has left if the feedback %s', async (_, code, expectedMessage) => {
    const confirm = jest.fn(async () => false);
    setConfirmHandler(confirm);
    let respond = (_reply: object) => {};
    mockPost.mockReturnValue(
      new Promise((resolve) => {
        respond = resolve;
      }),
    );
    const { form, navigation, goBack } = openForm();
    navigation.pop.mockImplementation(() => form.onUnmount());
    const submitPromise = form._onSubmitFeedback();
    await goBack();
    expect([confirm.mock.calls, form.isUnmounted]).toEqual([[], true]);
    respond({ code, data: null });
    await submitPromise;
    expect(toastMock.mock.calls).toEqual([[expectedMessage]]);
    expect(navigation.navigate).not.toHaveBeenCalled();
  });

  it.each([
    ['only after a question if there is a description', { descriptionContent: 'It sleeps' }, 1],
    ['only after a question if there is a screenshot', { screenshots: [{ uri: 'a', link: 'b' }] }, 1],
    [
      'without a question if there is only a name and a product',
      { userNameText: 'Eve', deviceCategory: 'Kesto' },
      0,
    ],
  ])('closes %s', async (_, input, expectedQuestions) => {
    const confirm = jest.fn(async () => false);
    setConfirmHandler(confirm);
    const { navigation, goBack } = openForm(input);
    await goBack();
    expect(confirm).toHaveBeenCalledTimes(expectedQuestions);
    expect(navigation.pop).toHaveBeenCalledTimes(1 - expectedQuestions);
    confirm.mockResolvedValue(true);
    await goBack();
    expect(navigation.pop).toHaveBeenCalled();
  });

  describe('with screenshots', () => {
    let removeFile: jest.SpyInstance;
    const takeRemovedFiles = () => removeFile.mock.calls.splice(0).flat();

    beforeEach(() => {
      removeFile = jest.spyOn(FileStore, 'remove').mockResolvedValue();
      removeFile.mockClear();
      jest.spyOn(FileStore, 'getSize').mockResolvedValue(9);
      jest.spyOn(Iot.appManager, 'uploadImage').mockResolvedValue(true);
      jest.mocked(pickImage).mockResolvedValue('picture');
      jest.useFakeTimers();
    });
    afterEach(() => jest.useRealTimers());

    it('sends nothing until the screenshot has been uploaded', async () => {
      const upload = { headers: {}, url: 'store', token: 't' };
      mockPost
        .mockResolvedValueOnce({ code: '200', data: { upload } })
        .mockImplementationOnce(async () => {
          await new Promise((resolve) => setTimeout(resolve, 1000));
          return { code: '200', data: 'link' };
        })
        .mockResolvedValue({ code: '200', data: null });
      const { form } = openForm();
      form._onSelectType(false);
      await jest.advanceTimersByTimeAsync(1000);
      await form._onSubmitFeedback();
      expect(mockPost).toHaveBeenCalledTimes(2);
      await jest.advanceTimersByTimeAsync(1000);
      await form._onSubmitFeedback();
      expect(mockPost.mock.calls[2]?.[1].comment.body).toBe('It sleeps.link');
    });

    it('deletes the files of removed and failed screenshots, and the others when the form closes', async () => {
      const { form } = openForm({ screenshots: ['a', 'b'].map((name) => ({ uri: name, link: name })) });
      form._onDeletePic(0);
      // The second tap of a double tap would hit the next screenshot or the button to add one.
      form._onDeletePic(0);
      form.openImageSourceDialog();
      expect([takeRemovedFiles(), form.state.showTakePicDialog]).toEqual([['a'], false]);
      mockPost.mockRejectedValue(new Error('no network'));
      form._onSelectType(false);
      await jest.advanceTimersByTimeAsync(1000);
      expect(takeRemovedFiles()).toEqual(['picture']);
      expect(toastMock.mock.calls).toEqual([['Request failed']]);
      form.onUnmount();
      expect(takeRemovedFiles()).toEqual(['b']);
    });
  });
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
