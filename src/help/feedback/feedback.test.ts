/*
 * Tests the feedback form, its picker screens, the ticket and the upload of screenshots. The
 * screens are rendered for real, while the HTTP requests, the image picker and the native calls
 * are replaced, so each test decides what the helpdesk answers. Most checks look at the visible
 * text, the toasts, the navigation calls and the posted requests. Time is simulated, so delays
 * pass only when a test advances the clock.
 */
import { act, cleanup, fireEvent, screen } from '@testing-library/react';
import {
  advanceTime,
  findElement,
  getScreenText,
  getSelectedOptions,
  renderScreen,
  tap,
} from '../../app/navigation/screenTesting';
import { pickImage } from '../../app/widgets/pictures/pickImage';
import * as toast from '../../app/widgets/toast';
import { startUserSession } from '../../cloud/UserSession';
import { FileStore } from '../../platform/FileStore';
import { Iot } from '../../platform/native/Iot';
import { systemServices } from '../../platform/systemServices';
import { getHelpdeskLanguage, type SelectCategoryParams } from './FeedbackSelectCategoryScreen';
import type { SelectDeviceParams } from './FeedbackSelectDeviceScreen';
import type { SelectSuggestParams } from './FeedbackSelectSuggestScreen';
import { _onParseCategory } from './feedbackOptions';
import {
  FeedbackSelectCategoryScreenView,
  FeedbackSelectDeviceScreenView,
  FeedbackSelectSuggestScreenView,
} from './pickerScreenViews';
import { addToScreenshots, uploadScreenshot } from './screenshots';
import { createTicket, type Feedback } from './ticket';
import { UserFeedbackScreenView } from './UserFeedbackScreenView';
import { UserFeedbackSuccessScreenView } from './UserFeedbackSuccessScreenView';

/**
 * The prefix `mock` is required: Jest moves `jest.mock` calls to the top of the file, and its
 * factories may only refer to outer variables with such names.
 */
const mockPost = jest.fn();
jest.mock('../../cloud/http', () => ({
  ...jest.requireActual('../../cloud/http'),
  // The wrapper looks up `mockPost` when a request is made. Passing `mockPost` directly would read
  // it while the module is being mocked, possibly before it has been initialized.
  HttpPost: (...args: unknown[]) => mockPost(...args),
}));

// Only the picker is replaced. Deleting an image file keeps its real code, so the tests can
// observe it through `FileStore.remove`.
jest.mock('../../app/widgets/pictures/pickImage', () => ({
  ...jest.requireActual('../../app/widgets/pictures/pickImage'),
  pickImage: jest.fn(),
}));

let toastMock: jest.SpyInstance;

beforeEach(() => {
  // The form waits 600 ms before it opens the image picker, and a test shouldn't really wait for
  // that.
  jest.useFakeTimers();
  // The form reads the current session when it is created, and reports the result of sending only
  // while that session lasts.
  startUserSession();
  // A reset also removes replies that were queued for one call but never used. Otherwise, they
  // would answer requests of the next test.
  mockPost.mockReset();
  toastMock = jest.spyOn(toast, 'toastShort').mockReturnValue(undefined as never);
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.spyOn(Iot.appManager, 'getVersion').mockResolvedValue('3.1');
});

/**
 * Input that passes all checks of the form. Tests override single fields to make exactly one value
 * invalid.
 */
const completeInput = {
  userNameText: 'Ada',
  userEmailText: 'ada@mail.example',
  deviceModel: 'KESTO',
  deviceCategory: 'Kesto',
  feedbackCategory: 'Battery',
  descriptionContent: 'It sleeps',
};

describe('a ticket', () => {
  // Only the link matters here, because the ticket mentions uploaded screenshots by their links.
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
  // Expected as the last custom field in each case, whatever the tab.
  const languageField = { id: 4413352060305, value: ['chinese'] };

  // The columns are the name of the case, the changes to the complete issue, the inquiry type, and
  // the custom fields before the language. The last case keeps the issue's category but switches
  // to tab 0, which shows that a selection from the other tab isn't sent.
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
    // The comment joins the description and the links: "It sleeps", a full stop, and then "a,b".
    // Without a version, the version field still exists and ends after the space.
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
  // While the phone is online, the form shows no offline message, which would disturb the checks
  // of the toasts.
  beforeEach(() => jest.spyOn(systemServices, 'isOnline').mockResolvedValue(true));

  /** Enters a text without waiting, because many tests fill in the form. */
  const fillIn = (field: string, text: string) =>
    fireEvent.change(screen.getByPlaceholderText(field), { target: { value: text } });

  /** Opens the form and fills it in. */
  function openForm(input: Partial<typeof completeInput> = completeInput) {
    const navigation = renderScreen(UserFeedbackScreenView);
    const { userNameText, userEmailText, deviceCategory, feedbackCategory, descriptionContent } = input;
    if (userNameText) fillIn('Name', userNameText);
    if (userEmailText) fillIn('Email', userEmailText);
    // The picker screens aren't rendered. The test takes the callback from the params of the
    // navigation call and calls it as the picker would. The row is found by its placeholder, so
    // this works only while no product is selected.
    if (deviceCategory) {
      fireEvent.click(findElement('Velmor Watch'));
      const { onChooseDeviceFun } = getOpenedParams<SelectDeviceParams>(navigation);
      act(() => onChooseDeviceFun?.({ deviceModel: input.deviceModel, deviceName: deviceCategory }));
    }
    // The form starts on the tab for suggestions, so this row opens the picker for topics and not
    // the one for issues.
    if (feedbackCategory) {
      fireEvent.click(findElement('Select a category'));
      const { onChooseSuggestFun } = getOpenedParams<SelectSuggestParams>(navigation);
      act(() =>
        onChooseSuggestFun?.({ suggestType: 'SuggestionTowardProduct', suggestValue: feedbackCategory }),
      );
    }
    if (descriptionContent) fillIn('Description', descriptionContent);
    // Forgets the navigation to the pickers, so that tests see only what happens after the form
    // has been filled in.
    navigation.navigate.mockClear();
    return navigation;
  }

  /** Returns the params of the screen that the form has opened last. */
  const getOpenedParams = <Params>({ navigate }: { navigate: jest.Mock<void, [string, object?]> }) =>
    (navigate.mock.lastCall?.[1] ?? {}) as Params;

  const getValue = (field: string) => (screen.getByPlaceholderText(field) as HTMLInputElement).value;

  // `undefined` means that the name is rejected. An empty name is accepted while typing, because
  // the user must be able to clear the field.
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
    // Starts with another name, so a rejected input can be recognized: the field still contains
    // "old" and one toast appears.
    openForm({ userNameText: 'old' });
    fillIn('Name', typedName);
    expect(getValue('Name')).toBe(expectedName ?? 'old');
    expect(toastMock).toHaveBeenCalledTimes(expectedName === undefined ? 1 : 0);
  });

  it('removes spaces around the email address', () => {
    openForm({ userEmailText: ' eve@mail.example ' });
    expect(getValue('Email')).toBe('eve@mail.example');
  });

  // The second case is a name that the field accepts while typing, since input methods produce
  // such characters on the way to a word. Only submitting applies the stricter rule.
  it.each([
    ['userNameText', '', 'Please input your name'],
    ['userNameText', '小ㄇㄧˇ', expect.stringContaining('Only supports letters')],
    ['userEmailText', '', 'Please input your email'],
    ['userEmailText', 'ada@', 'Please input your email'],
    ['deviceCategory', '', 'Select your device'],
    ['feedbackCategory', '', 'Select a category'],
    ['descriptionContent', '', 'Please input a description'],
  ])('sends nothing if %s is "%s"', async (field, value, expectedMessage) => {
    // An empty value makes `openForm` skip that field or picker, so the form keeps its initial
    // value.
    openForm({ ...completeInput, [field]: value });
    await tap('Submit');
    expect(mockPost).not.toHaveBeenCalled();
    // Comparing all calls also proves that only the first problem is reported.
    expect(toastMock.mock.calls).toEqual([[expectedMessage]]);
  });

  it.each([
    ['accepted', { code: '200', message: '', data: null }, 1],
    ['rejected', { code: 5001, message: 'no', data: null }, 0],
  ])('sends feedback once, and thanks the user only if it was %s', async (_, response, thanksCount) => {
    mockPost.mockImplementation(async () => response);
    const { navigate } = openForm();
    // Both clicks happen before the request has been answered. The second one must be ignored,
    // because the form is already loading.
    const submitButton = findElement('Submit');
    fireEvent.click(submitButton);
    fireEvent.click(submitButton);
    await advanceTime();
    expect(mockPost.mock.calls).toEqual([
      [
        expect.any(String),
        expect.objectContaining({ requester: { email: 'ada@mail.example', name: 'Ada' } }),
        { headers: expect.objectContaining({ inquiry_type: 'SuggestionTowardProduct', model: 'KESTO' }) },
      ],
    ]);
    const thanks = ['userFeedbackSuccessScreen', { userEmail: 'ada@mail.example' }];
    // With a count of 0 this expects an empty list, and with 1 a single navigation to the thanks.
    expect(navigate.mock.calls).toEqual(Array(thanksCount).fill(thanks));
    // The form keeps its content in both cases, so after a rejection the user can submit it again.
    expect(getScreenText()).toMatch(
      /^USER FEEDBACK \| Ada \| ada@mail.example \| .* \| Kesto \| Category \| Battery \| .* \| It sleeps \|/,
    );
  });

  it('sends an issue of the selected product', async () => {
    mockPost.mockResolvedValue({ code: '200', message: '', data: null });
    const navigation = openForm({ ...completeInput, deviceCategory: '', feedbackCategory: '' });
    const { navigate } = navigation;
    await tap('Issue', 'Select a category');
    expect(document.querySelector('[role=tab][aria-selected=true]')?.textContent).toBe('Issue');
    // Issues depend on the product. Without one, the tap leads to a toast and opens no screen.
    expect([toastMock.mock.calls, navigate.mock.calls]).toEqual([[['Select your device']], []]);
    await tap('Velmor Watch');
    const { onChooseDeviceFun } = getOpenedParams<SelectDeviceParams>(navigation);
    // The model goes to the category picker and the request headers, while the name is only
    // displayed in the form.
    act(() => onChooseDeviceFun?.({ deviceModel: 'KESTO 2', deviceName: 'Kesto 2' }));
    await tap('Select a category');
    expect(navigate.mock.lastCall).toEqual([
      'feedbackSelectCategoryScreen',
      expect.objectContaining({ model: 'KESTO 2' }),
    ]);
    const { onChooseFeedbackCategoryFun } = getOpenedParams<SelectCategoryParams>(navigation);
    // The pair of tag id and value becomes a custom field of the ticket: 9 and "lcd" turn into `{
    // id: 9, value: ['lcd'] }`.
    act(() => onChooseFeedbackCategoryFun?.({ categoryItemName: 'Display', tag_id1: 9, tag_value1: 'lcd' }));
    expect(getScreenText()).toContain('Select your device | Kesto 2 | Category | Display');
    await tap('Submit');
    const [, ticket, options] = mockPost.mock.lastCall;
    expect(ticket.custom_fields).toContainEqual({ id: 9, value: ['lcd'] });
    expect(options.headers).toMatchObject({ inquiry_type: 'TechnicalSupport', model: 'KESTO 2' });
  });

  it.each([
    ['is sent', '200', 'Thank you for your feedback'],
    ['is rejected', '500', 'Request failed'],
  ])('shows the result after the user has left if the feedback %s', async (_, code, expectedMessage) => {
    // A dummy until the promise below is created, which stores its `resolve` here at once. The
    // test can then answer after the user has left.
    let respond = (_reply: object) => {};
    mockPost.mockReturnValue(
      new Promise((resolve) => {
        respond = resolve;
      }),
    );
    const { navigate, pop } = openForm();
    // Going back removes the form, as in the app. The mocked navigation alone would leave it
    // mounted.
    pop.mockImplementation(cleanup);
    await tap('Submit', 'BACK');
    // The form has a description, but no question appears, because nothing is lost while the
    // feedback is being sent.
    expect([pop.mock.calls.length, getScreenText()]).toEqual([1, '']);
    respond({ code, data: null });
    await advanceTime();
    // An unmounted form can't open the screen with the thanks, so the result has to appear as a
    // toast.
    expect(toastMock.mock.calls).toEqual([[expectedMessage]]);
    expect(navigate).not.toHaveBeenCalled();
  });

  const question = 'Are you sure you want to discard your changes? | NO | YES';

  it('closes without a question if there is only a name and a product', async () => {
    // These fields don't count as content worth a question, unlike a description or a screenshot.
    const { pop } = openForm({ userNameText: 'Eve', deviceCategory: 'Kesto' });
    await tap('BACK');
    expect(pop).toHaveBeenCalledTimes(1);
  });

  it('closes only after a question if there is a description', async () => {
    const { pop } = openForm({ descriptionContent: 'It sleeps' });
    await tap('BACK');
    expect(getScreenText()).toBe(question);
    await tap('NO');
    // The answer NO must neither close the form nor lose the text.
    expect([pop.mock.calls.length, getValue('Description')]).toEqual([0, 'It sleeps']);
    await tap('BACK', 'YES');
    expect(pop).toHaveBeenCalledTimes(1);
  });

  describe('with screenshots', () => {
    let removeFile: jest.SpyInstance;
    // `splice(0)` returns the recorded calls and empties the record, so each check covers just the
    // deletions since the previous one. `flat` turns calls such as `[['a']]` into `['a']`.
    const takeRemovedFiles = () => removeFile.mock.calls.splice(0).flat();

    beforeEach(() => {
      removeFile = jest.spyOn(FileStore, 'remove').mockResolvedValue();
      // Spying on a method that is already spied on returns the same mock, which may still hold
      // calls from an earlier test.
      removeFile.mockClear();
      jest.spyOn(FileStore, 'getSize').mockResolvedValue(9);
      jest.spyOn(Iot.appManager, 'uploadImage').mockResolvedValue(true);
      jest.mocked(pickImage).mockResolvedValue('picture');
      let imageCount = 0;
      const upload = { headers: {}, url: 'store', token: 't' };
      // Answers three kinds of requests, told apart by their body: a ticket has a comment, a
      // request for an upload target has a content type, and the remaining one gets the link. The
      // counter makes the links differ, which matters because the row uses them as keys.
      mockPost.mockImplementation(async (_, body) => {
        if (body.comment) return { code: '200', data: null };
        return { code: '200', data: body.content_type ? { upload } : `link${++imageCount}` };
      });
    });

    it('sends nothing until the screenshot has been uploaded', async () => {
      // Keeps the normal replies, so that the delayed request below can still be answered
      // correctly.
      const respond = mockPost.getMockImplementation();
      openForm();
      // Found before the overlay appears, so the test can click it during the upload.
      const submitButton = findElement('Submit');
      await tap('Add screenshots');
      expect(getScreenText()).toBe('Take a photo | Album | CANCEL');
      await tap('CANCEL', 'Add screenshots');
      // Only the first request is delayed by five seconds. The requests after it use the normal
      // replies again.
      mockPost.mockImplementationOnce(async (...request) => {
        await new Promise((resolve) => setTimeout(resolve, 5000));
        return respond?.(...request);
      });
      await tap('Album');
      expect(pickImage).toHaveBeenLastCalledWith(expect.objectContaining({ usesCamera: false }));
      expect(getScreenText()).toBe('(loading)');
      fireEvent.click(submitButton);
      // The one call belongs to the upload. A ticket sent now would lack the link of the
      // screenshot.
      expect(mockPost).toHaveBeenCalledTimes(1);
      await advanceTime(5000);
      await tap('Submit');
      expect(mockPost.mock.lastCall?.[1].comment.body).toBe('It sleeps.link1');
    });

    it('deletes the files of removed and failed screenshots, and the others when the form closes', async () => {
      const { pop } = openForm({});
      // The first two picks return "a" and "b". Later picks return "picture" again, which
      // identifies the file whose upload fails.
      jest.mocked(pickImage).mockResolvedValueOnce('a').mockResolvedValueOnce('b');
      await tap('Add screenshots', 'Album', 'Add screenshots', 'Take a photo');
      expect(pickImage).toHaveBeenLastCalledWith(expect.objectContaining({ usesCamera: true }));
      expect(document.querySelectorAll('img[src=a], img[src=b]')).toHaveLength(2);
      // The user can tap each screenshot or the button after them.
      expect(screen.getAllByLabelText('Add screenshots')).toHaveLength(3);
      // Finds the button anew for each tap. Once "a" is gone, the first button belongs to "b", so
      // an unfiltered second tap would delete "b" as well.
      const tapFirstDeleteButton = () => fireEvent.click(screen.getAllByLabelText('Delete')[0] as Element);
      tapFirstDeleteButton();
      // The second tap of a double tap would hit the next screenshot or the button to add one.
      tapFirstDeleteButton();
      fireEvent.click(findElement('Add screenshots'));
      await advanceTime();
      // Three taps came in quick succession, but only the first has an effect: "b" remains and the
      // sheet for choosing an image stays closed.
      expect([takeRemovedFiles(), getScreenText()]).toEqual([['a'], expect.not.stringContaining('Album')]);
      mockPost.mockRejectedValue(new Error('no network'));
      await tap('Add screenshots', 'Album');
      // A failed upload deletes just its own file, and the screenshot that was added before is
      // kept.
      expect(takeRemovedFiles()).toEqual(['picture']);
      expect(toastMock.mock.calls).toEqual([['Request failed']]);
      await tap('BACK');
      expect(getScreenText()).toBe(question);
      await tap('YES');
      expect(pop).toHaveBeenCalledTimes(1);
      // The mocked `pop` doesn't remove the form, so the test unmounts it. Only then is the file
      // of the remaining screenshot deleted.
      cleanup();
      expect(takeRemovedFiles()).toEqual(['b']);
    });
  });
});

it('shows the address for the response, and returns to the main tabs', async () => {
  const { popToTop } = renderScreen(UserFeedbackSuccessScreenView, { userEmail: 'ada@mail.example' });
  expect(getScreenText()).toMatch(/^Thank you for your feedback \| .* \| ada@mail.example \| OK$/);
  await tap('OK');
  expect(popToTop).toHaveBeenCalledTimes(1);
  // The screen replaces the back action, so BACK leads to the tabs in the same way as OK.
  await tap('BACK');
  expect(popToTop).toHaveBeenCalledTimes(2);
});

// The limit is inclusive: 2 * 1024 * 1024 = 2,097,152 bytes are accepted, and one byte more yields
// no screenshot.
it.each([
  [2_097_152, 'link'],
  [2_097_153, undefined],
])('uploads a screenshot of %i bytes: %s', async (size, link) => {
  jest.spyOn(FileStore, 'getSize').mockResolvedValue(size);
  jest.spyOn(Iot.appManager, 'uploadImage').mockResolvedValue(true);
  const upload = { headers: {}, url: 'store', token: 't' };
  // An upload needs two replies in this order: first the target for the file, then the link to it.
  mockPost
    .mockResolvedValueOnce({ code: '200', data: { upload } })
    .mockResolvedValueOnce({ code: '200', data: 'link' });
  expect((await uploadScreenshot('picture'))?.link).toBe(link);
});

it('replaces the third screenshot when a fourth is added', () => {
  const screenshots = ['a', 'b', 'c', 'd'].map((link) => ({ uri: '', link }));
  // Adds the screenshots one by one. The list grows to a, b, c, and then d takes the place of c,
  // so it never exceeds three.
  const keptScreenshots = screenshots.reduce(addToScreenshots, [] as typeof screenshots);
  expect(keptScreenshots.map(({ link }) => link)).toEqual(['a', 'b', 'd']);
});

it('groups issues by title, and returns the last selected issue even after its section was collapsed', async () => {
  const createIssue = (title: string, content: string) => ({ title, content, tag_id1: 1, tag_value1: 'v' });
  // The two issues titled B aren't adjacent, which shows that grouping doesn't depend on sorted
  // input. The sections follow the first appearance of their titles, so B comes before A.
  const issues = [createIssue('B', '1'), createIssue('A', '2'), createIssue('B', '3')];
  expect(_onParseCategory(issues).map(({ title, data }) => [title, data.length])).toEqual([
    ['B', 2],
    ['A', 1],
  ]);
  // The first attempt fails, and the tap on the error message below starts the second one.
  mockPost.mockRejectedValueOnce(new Error('no network')).mockResolvedValue({ code: '200', data: issues });
  const onSelect = jest.fn();
  const params = { model: 'KESTO', onChooseFeedbackCategoryFun: onSelect };
  const { pop } = renderScreen(FeedbackSelectCategoryScreenView, params);
  await advanceTime();
  await tap('Operation failed. Please try again.');
  expect(mockPost.mock.lastCall[2].headers).toMatchObject({ model: 'KESTO', language: 'en' });
  expect(getScreenText()).toBe('CATEGORY | B | A');
  await tap('B');
  expect(getScreenText()).toBe('CATEGORY | B | 1 | 3 | A');
  await tap('3');
  expect(getSelectedOptions()).toEqual(['3']);
  await tap('B');
  expect(getScreenText()).toBe('CATEGORY | B | A');
  await tap('B');
  // Collapsing the section removes the visible mark, but the screen remembers the issue separately
  // and still returns it when the user goes back.
  expect(getSelectedOptions()).toEqual([]);
  await tap('BACK');
  expect(onSelect.mock.calls[0][0]).toMatchObject({ content: '3' });
  expect(pop).toHaveBeenCalledTimes(1);
});

it('passes the selected product to the form, after a second attempt to load the products', async () => {
  const products = ['Kesto', 'Kesto 2'].map((name) => ({ name, model: name.toUpperCase() }));
  mockPost.mockRejectedValueOnce(new Error('no network')).mockResolvedValue({ code: '200', data: products });
  const onSelect = jest.fn();
  renderScreen(FeedbackSelectDeviceScreenView, { onChooseDeviceFun: onSelect });
  await advanceTime();
  await tap('Operation failed. Please try again.');
  expect(getScreenText()).toBe('SELECT YOUR DEVICE | Kesto | Kesto 2');
  // Tapping a second product moves the mark, so only the last one stays selected.
  await tap('Kesto', 'Kesto 2');
  expect(getSelectedOptions()).toEqual(['Kesto 2']);
  await tap('BACK');
  // The outer list has one entry, so the callback must have been called exactly once. Further
  // properties of the product are ignored.
  expect(onSelect.mock.calls).toMatchObject([[{ deviceName: 'Kesto 2', deviceModel: 'KESTO 2' }]]);
});

it('passes the selected topic of a suggestion to the form', async () => {
  const onSelect = jest.fn();
  renderScreen(FeedbackSelectSuggestScreenView, { onChooseSuggestFun: onSelect });
  // The topics are there right after rendering, without advancing the time or answering a request.
  expect(getScreenText()).toBe(
    'CATEGORY | Suggestions for the product | Suggestions for our service | Other suggestions',
  );
  await tap('Suggestions for our service', 'BACK');
  expect(onSelect.mock.calls).toMatchObject([
    [{ suggestType: 'SuggestionTowardCallCenter', suggestValue: 'Suggestions for our service' }],
  ]);
});

// The cases cover a language that gets a region, one that falls back to English, and one that only
// changes to lower case.
it.each([
  ['ar', 'ar-ae'],
  ['fil', 'en-us'],
  ['zh-HK', 'zh-hk'],
])("maps the app's language %s to the helpdesk's language %s", (id, language) =>
  expect(getHelpdeskLanguage(id)).toBe(language),
);
