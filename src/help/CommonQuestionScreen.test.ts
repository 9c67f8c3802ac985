import { onToast } from '../app/widgets/testing';
import { CloudFailure } from '../cloud/http';
import { mockRequest } from '../cloud/testing';
import { CommonQuestionScreen } from './CommonQuestionScreen';

jest.mock('../cloud/VmWatchFetchAccess');

const getToken = mockRequest('_onGetTemporaryToken', () => ({ temporaryToken: 'abc' }));
const getQuestions = mockRequest('_onGetCommonProblems', () => ({ list: [{ id: 3, question: 'Why?' }] }));

async function openScreen() {
  jest.useFakeTimers();
  const screen = new CommonQuestionScreen('de');
  screen.onMount();
  await jest.advanceTimersByTimeAsync(0);
  return screen;
}

it("requests the questions in the app's language with a temporary token", async () => {
  const screen = await openScreen();
  expect(screen.state.datas).toEqual([{ id: '3', question: 'Why?' }]);
  expect(getQuestions.mock.calls).toMatchObject([[{ token: 'abc', region: 'de' }]]);
});

it.each([
  ['temporary token', getToken],
  ['questions', getQuestions],
])('shows a message if the cloud does not return the %s', async (_, request) => {
  const toasts: string[] = [];
  onToast((text) => toasts.push(text));
  request.mockRejectedValueOnce(new CloudFailure({ message: 'No network' }));
  const screen = await openScreen();
  expect([screen.state.datas, toasts]).toEqual([[], ['No network']]);
});
