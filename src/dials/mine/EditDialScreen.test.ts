import { createTestNavigation } from '../../app/navigation/testing';
import { toastShort } from '../../app/widgets/toast';
import { callCloud } from '../../cloud/callCloud';
import { Strings } from '../../i18n/lookup';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { cloudWith, faceRecord, facesOf, SECOND, settle } from '../testing';
import { type EditDialParams, EditDialScreen } from './EditDialScreen';

jest.mock('../../cloud/callCloud', () => ({
  ...jest.requireActual('../../cloud/callCloud'),
  callCloud: jest.fn(),
}));
jest.mock('../../app/widgets/toast', () => ({ toastShort: jest.fn() }));

async function open() {
  const _onGetDialBatch = ({ ids }: { ids?: unknown }) =>
    String(ids)
      .split(',')
      .map((id) => faceRecord(Number(id)));
  jest.mocked(callCloud).mockImplementation(cloudWith({ _onGetDialBatch }) as never);
  const { faces, command } = await facesOf(SECOND, {
    list: { ids: ['21', '22', '23', '24'], selectDial: 1 },
  });
  const screen = new EditDialScreen(createTestNavigation<EditDialParams>({ faces }));
  screen.onMount();
  const shown = () => screen.state.dialDataLists.map(({ id }) => id).join(' ');
  const [first, ...others] = screen.state.dialDataLists;
  return { faces, command, screen, shown, moved: first ? [...others, first] : [] };
}

it.each([
  ['1', 'set_success', '22 23 24 21'],
  [0, 'set_fail', '21 22 23 24'],
  ['silence', 'set_fail', '21 22 23 24'],
] as const)('keeps the new order only when the watch takes it: %o', async (answer, text, order) => {
  const { faces, command, screen, shown, moved } = await open();
  command.mockImplementation(async () => {
    if (answer === 'silence') throw { code: '10' };
    return answer as never;
  });
  const change = screen.reorder(moved);
  expect([shown(), screen.state.isShowLoading]).toEqual(['22 23 24 21', true]);
  await change;
  expect(JSON.parse(command.mock.calls[0]?.[2] ?? '')).toMatchObject({ selectDial: 0, totalDial: 4 });
  expect(toastShort).toHaveBeenLastCalledWith(Strings(text));
  expect([shown(), faces.state.ids.join(' '), faces.state.activeId]).toEqual([order, order, '22']);
  expect(screen.state.isShowLoading).toBe(false);
});

it('says that a watch has not answered, and shows its faces as they were', async () => {
  const { command, screen, shown, moved } = await open();
  jest.useFakeTimers();
  command.mockReturnValue(new Promise(() => {}));
  void screen.reorder(moved);
  await jest.advanceTimersByTimeAsync(30_000);
  jest.useRealTimers();
  expect([shown(), screen.state.isShowLoading]).toEqual(['21 22 23 24', false]);
  expect(toastShort).toHaveBeenLastCalledWith(Strings('set_fail'));
});

it('sends no order to a watch that has gone, and shows what it has', async () => {
  const { command, screen, shown, moved } = await open();
  jest.mocked(Iot.devicesManager.isDeviceConnect).mockResolvedValue(false);
  await screen.reorder(moved);
  expect([shown(), command.mock.calls.length]).toEqual(['21 22 23 24', 0]);
});

it('deletes the face that the user meant, though the watch has changed its order meanwhile', async () => {
  const { command, screen, shown } = await open();
  jest.spyOn(Iot.devicesManager, 'paramsNegotiate').mockResolvedValue('10');
  let answer = (_: number) => {};
  command.mockImplementation(() => new Promise((done) => (answer = done)) as never);
  screen.askToDelete('22');
  const deletion = screen.delete();
  await settle();
  expect(command).toHaveBeenCalledWith(SECOND.mac, '2', '{"oldDialId":"22","newDialId":"0"}');
  appEvents.emit('ChangeDiaEvent', {
    category: 'ChangeDiaEvent',
    result: 0,
    battery: 4,
    value: '24,23,22,21,',
  });
  answer(1);
  await deletion;
  expect(shown()).toBe('24 23 21');
  expect(toastShort).toHaveBeenLastCalledWith(Strings('successfully_deleted'));
});
