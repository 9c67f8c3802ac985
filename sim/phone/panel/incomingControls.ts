/*
 * Builds the panel controls that send a message or a call to the phone and that lock or open it.
 * The picked app name lives in a closure shared by the choice and the message button.
 */
import type { PanelControl } from '../../panel/panel';
import type { Happenings } from '../happenings';
import { NOTICE_SOURCES } from '../noticeSources';
import type { Services } from '../services';
import { button, choice, note, onOffChoice } from './controls';

/** What comes to the phone from outside, and whether the watch gets to know. */
export function incomingControls(
  { simulation: { phone }, person }: Services,
  happenings: Happenings,
): PanelControl[] {
  // The button reads this when pressed, so a later choice applies to the next message only.
  let app = 'Text messages';
  return [
    choice(
      'App',
      NOTICE_SOURCES.map(({ name }) => name),
      () => app,
      (name) => {
        app = name;
      },
    ),
    button('A message arrives', () => happenings.receiveMessage(app)),
    button('Mum calls', happenings.receiveCall),
    onOffChoice(
      'The phone is locked',
      () => phone.value.isLocked,
      (isLocked) => (isLocked ? person.lock() : person.openApp()),
    ),
    note('Last', happenings.lastNotice),
  ];
}
