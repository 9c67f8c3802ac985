/*
 * Tests the store of overlays without rendering anything, with plain strings as content. The back
 * key is simulated by calling the handler that was given to the mocked `phone`.
 */
import { phone } from '../../../platform/phone';
import { openOverlay, overlays } from './overlays';

jest.mock('../../../platform/phone', () => ({ phone: { setBackKeyHandler: jest.fn() } }));

/**
 * The handler is registered while the imports are loaded, so it's already the argument of the
 * first call here.
 */
const pressBackKey = jest.mocked(phone.setBackKeyHandler).mock.calls[0]?.[0];

const getContents = () => overlays.getState().entries.map((entry) => entry.content);

test('shows toasts above dialogs, and later dialogs above earlier ones', () => {
  const openedOverlays = [
    openOverlay('toast', 'toast'),
    openOverlay('modal', 'first dialog'),
    openOverlay('progress', 'progress'),
    openOverlay('modal', 'second dialog'),
  ];
  expect(getContents()).toEqual(['first dialog', 'second dialog', 'progress', 'toast']);

  openedOverlays[1]?.update('changed dialog');
  expect(getContents()).toEqual(['changed dialog', 'second dialog', 'progress', 'toast']);

  for (const overlay of openedOverlays) overlay.close();
  // An update after closing finds no entry with its id, so it must not bring the overlay back.
  openedOverlays[1]?.update('back again');
  expect(getContents()).toEqual([]);
});

test('sends the back key to the newest overlay that handles it, and to none once all are closed', () => {
  const onBack = { older: jest.fn(), newer: jest.fn() };
  const older = openOverlay('modal', 'older', onBack.older);
  const newer = openOverlay('modal', 'newer', onBack.newer);
  // Newest of the three, but without `onBack`, so the key has to pass it by.
  const toast = openOverlay('toast', 'toast');

  expect(pressBackKey?.()).toBe(true);
  expect(onBack.newer).toHaveBeenCalledTimes(1);
  newer.close();
  expect(pressBackKey?.()).toBe(true);
  expect(onBack.older).toHaveBeenCalledTimes(1);
  older.close();
  // The toast is still open. False reports that no overlay has used the key.
  expect(pressBackKey?.()).toBe(false);
  toast.close();
});
