import type { ColorScheme, Phone } from '../../src/platform/PhoneApi';
import { addPanelSection } from '../panel/panel';
import { listenToBackKey, pressBackKey } from './backKey';
import { describeSimulatedPhone, getAvailableSize } from './describeSimulatedPhone';

/** Creates the phone that the browser simulates, and adds its back key and its settings to the panel. */
export function createSimulatedPhone(): Phone {
  const { initialColorScheme, ...description } = describeSimulatedPhone(
    new URL(window.location.href),
    navigator.languages,
    getAvailableSize(window),
  );
  let currentScheme = initialColorScheme;
  const schemeHandlers = new Set<() => void>();

  addPanelSection('Phone', [
    { kind: 'button', label: 'Back', press: pressBackKey },
    {
      kind: 'choice',
      label: 'Colour scheme',
      options: ['light', 'dark'],
      current: () => currentScheme,
      choose: (option) => {
        currentScheme = option as ColorScheme;
        for (const handler of schemeHandlers) handler();
      },
    },
  ]);

  return {
    ...description,
    getColorScheme: () => currentScheme,
    onColorSchemeChange: (handler) => {
      schemeHandlers.add(handler);
      return { remove: () => schemeHandlers.delete(handler) };
    },
    setBackKeyHandler: listenToBackKey,
    showScreenList: (names, openScreen) => {
      // The list shows no selected screen, so that the same screen can be selected again.
      addPanelSection('Screens', [
        { kind: 'choice', label: 'Open', options: names, current: () => '', choose: openScreen },
      ]);
    },
  };
}
