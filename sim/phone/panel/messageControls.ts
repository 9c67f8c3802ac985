/*
 * Builds the panel controls that let a message or call arrive, lock or open the phone, and report
 * the result of the last notice. Picking an app only stores its name, and nothing is sent until
 * the button is pressed.
 */
import type { PanelControl } from '../../panel/panel';
import { NOTICE_SOURCES } from '../noticeSources';
import type { PanelActions } from '../panelActions';
import type { Services } from '../services';
import { createButton, createChoice, createNote, createOnOffChoice } from './controls';

/** Creates the controls for incoming messages and calls, which also show whether the watch was notified. */
export function createMessageControls(
  { simulation: { phoneState }, user }: Services,
  actions: PanelActions,
): PanelControl[] {
  // Lives as long as the returned controls; calling the function again starts from this default.
  let selectedApp = 'Text messages';
  return [
    createChoice(
      'App',
      NOTICE_SOURCES.map(({ name }) => name),
      () => selectedApp,
      (name) => {
        selectedApp = name;
      },
    ),
    createButton('Receive message', () => actions.receiveMessage(selectedApp)),
    createButton('Receive call', actions.receiveCall),
    createOnOffChoice(
      'Phone locked',
      () => phoneState.value.isLocked,
      (isLocked) => (isLocked ? user.lockPhone() : user.openApp()),
    ),
    createNote('Last message or call', actions.getLastNoticeResult),
  ];
}
