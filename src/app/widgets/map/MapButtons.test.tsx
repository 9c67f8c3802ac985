/*
 * Presses the buttons against a fake map that records the calls and keeps its own bearing, to show
 * that the compass follows the map's events.
 */
import { act } from '@testing-library/react';
import { getScreenText, renderScreen, tap } from '../../navigation/screenTesting';
import { MapButtons } from './MapButtons';

it('zooms the map with its buttons, and shows the compass until the map points north', async () => {
  jest.useFakeTimers();
  const calls: string[] = [];
  let bearing = 30;
  let reportRotation = () => {};
  const map = {
    getBearing: () => bearing,
    on: (_: 'rotate', handler: () => void) => {
      reportRotation = handler;
      return { unsubscribe: () => {} };
    },
    zoomIn: () => calls.push('zoom in'),
    zoomOut: () => calls.push('zoom out'),
    resetNorth: () => {
      calls.push('reset north');
      // Has to change before the handler runs, because the handler reads the bearing again.
      bearing = 0;
      act(reportRotation);
    },
  };
  renderScreen(() => <MapButtons map={map as never} topInset={0} hasCompass hasZoomButtons />);
  await tap('+', '−', 'N');
  expect(calls).toEqual(['zoom in', 'zoom out', 'reset north']);
  expect(getScreenText()).toBe('+ | −');
  // At bearing 0 there is no compass left to tap.
  await expect(tap('N')).rejects.toThrow();
});
