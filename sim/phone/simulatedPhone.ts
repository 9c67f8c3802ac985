import type { ColorScheme, Phone } from '../../src/platform/PhoneApi';
import { addPanelSection } from '../panel/panel';
import { listenToBackKey, pressBackKey } from './backKey';
import { describeSimulatedPhone, roomIn } from './description';

/** The phone that the browser plays, with the keys and settings that the panel offers. */
export function createSimulatedPhone(): Phone {
  const { startScheme, ...description } = describeSimulatedPhone(
    new URL(window.location.href),
    navigator.languages,
    roomIn(window),
  );
  let scheme = startScheme;
  const schemeHandlers = new Set<() => void>();

  addPanelSection('Phone', [
    { kind: 'button', label: 'Back', press: pressBackKey },
    {
      kind: 'choice',
      label: 'Colour scheme',
      options: ['light', 'dark'],
      current: () => scheme,
      choose: (option) => {
        scheme = option as ColorScheme;
        for (const handler of schemeHandlers) handler();
      },
    },
  ]);

  return {
    ...description,
    colorScheme: () => scheme,
    onColorSchemeChange: (handler) => {
      schemeHandlers.add(handler);
      return { remove: () => schemeHandlers.delete(handler) };
    },
    onBackKey: listenToBackKey,
    showScreenList: (names, open) => {
      let last = '';
      const choose = (name: string) => {
        last = name;
        open(name);
      };
      addPanelSection('Screens', [
        { kind: 'choice', label: 'Open', options: names, current: () => last, choose },
      ]);
    },
  };
}
