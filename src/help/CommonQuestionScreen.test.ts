/*
 * Renders the question screen against mocked cloud requests and checks the text that a user would
 * see. One test follows the path from the token to the questions, and the other makes each of the
 * two requests fail in turn.
 */
import { defaultLanguage } from '../app/context/language';
import { advanceTime, getScreenText, renderScreen } from '../app/navigation/screenTesting';
import { CloudFailure } from '../cloud/http';
import { mockRequest } from '../cloud/testing';
import { CommonQuestionScreenView } from './CommonQuestionScreenView';

jest.mock('../cloud/VmWatchFetchAccess');

const getToken = mockRequest('_onGetTemporaryToken', () => ({ temporaryToken: 'abc' }));
const getQuestions = mockRequest('_onGetCommonProblems', () => ({
  list: ['Why?', 'How?'].map((question, id) => ({ id, question })),
}));

/**
 * The fake timers are installed before the screen renders, so that timers which it starts are
 * already under the test's control.
 */
async function openScreen() {
  jest.useFakeTimers();
  renderScreen(CommonQuestionScreenView);
  await advanceTime();
}

it("requests the questions in the app's language with a temporary token", async () => {
  jest.replaceProperty(defaultLanguage, 'languageId', 'de');
  await openScreen();
  expect(getScreenText()).toBe('FAQ | Why? | How?');
  // The outer array has one entry, so a second request would make this fail, whereas further
  // parameters would not.
  expect(getQuestions.mock.calls).toMatchObject([[{ token: 'abc', region: 'de' }]]);
});

it.each([
  ['temporary token', getToken],
  ['questions', getQuestions],
])('shows a message if the cloud does not return the %s', async (_, request) => {
  // The rejection applies to a single call. Later calls get the default response again.
  request.mockRejectedValueOnce(new CloudFailure({ message: 'No network' }));
  await openScreen();
  expect(getScreenText()).toBe('FAQ | No network');
});
