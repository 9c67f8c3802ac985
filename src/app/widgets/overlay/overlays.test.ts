import { phone } from '../../../platform/phone';
import { openOverlay, overlays } from './overlays';

jest.mock('../../../platform/phone', () => ({ phone: { onBackKey: jest.fn() } }));

const pressBackKey = () => jest.mocked(phone.onBackKey).mock.calls[0]?.[0]();

const shown = () => overlays.getState().entries.map((entry) => entry.content);

test('toasts stand above dialogs, and later dialogs above earlier ones', () => {
  const opened = [
    openOverlay('toast', 'toast'),
    openOverlay('modal', 'first dialog'),
    openOverlay('progress', 'progress'),
    openOverlay('modal', 'second dialog'),
  ];
  expect(shown()).toEqual(['first dialog', 'second dialog', 'progress', 'toast']);

  opened[1]?.update('changed dialog');
  expect(shown()).toEqual(['changed dialog', 'second dialog', 'progress', 'toast']);

  for (const overlay of opened) overlay.close();
  opened[1]?.update('back again');
  expect(shown()).toEqual([]);
});

test('the back key belongs to the newest overlay that wants it, and to nobody once all are closed', () => {
  const back = { older: jest.fn(), newer: jest.fn() };
  const older = openOverlay('modal', 'older', back.older);
  const newer = openOverlay('modal', 'newer', back.newer);
  const toast = openOverlay('toast', 'toast');

  expect(pressBackKey()).toBe(true);
  expect(back.newer).toHaveBeenCalledTimes(1);
  newer.close();
  expect(pressBackKey()).toBe(true);
  expect(back.older).toHaveBeenCalledTimes(1);
  older.close();
  expect(pressBackKey()).toBe(false);
  toast.close();
});
