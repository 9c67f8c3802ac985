/*
 * Assembles the panel for the phone and its watches from the control builders in this folder. One
 * set of actions and one `SelectedWatch` are created first and passed to the builders that need
 * them, so a watch selected in one section is also the one the others act on. The time controls
 * depend on `timeTravel` alone.
 */
import { addPanelSection } from '../../panel/panel';
import { createPanelActions } from '../panelActions';
import type { Services } from '../services';
import type { TimeTravel } from '../timeTravel';
import { createNote } from './controls';
import { createWatchView } from './createWatchView';
import { createFailureControls } from './failureControls';
import { createMessageControls } from './messageControls';
import { createPhoneControls } from './phoneControls';
import { SelectedWatch } from './SelectedWatch';
import { createTimeControls } from './timeControls';
import { createWatchContentLists } from './watchContentLists';
import { createWatchControls } from './watchControls';

/** Adds the controls for the phone and its watches to the panel. */
export function addPhonePanels(
  services: Services,
  operationNames: readonly string[],
  timeTravel: TimeTravel,
): void {
  const actions = createPanelActions(services);
  const selectedWatch = new SelectedWatch(services);

  // `look` reads `selectedWatch.current` each time it is called. A stored watch would keep the
  // display on the old one after another is selected or connects.
  const display = {
    kind: 'watch',
    label: 'Display',
    look: () => createWatchView(selectedWatch.current, services, actions),
  } as const;
  addPanelSection(
    'On the watch',
    [display, ...createWatchContentLists(services, actions, selectedWatch)],
    'watch',
  );
  addPanelSection('Watch', createWatchControls(services, actions, selectedWatch));
  addPanelSection('Messages and calls', createMessageControls(services, actions));
  const { workoutOutput } = services;
  // The notes take functions, so their text is fetched when the panel asks for it and not fixed at
  // this point.
  addPanelSection('Workout on the phone', [
    createNote('Voice announcement', () => workoutOutput.describeSpeech()),
    createNote('Notification', () => workoutOutput.describeNotice()),
    createNote('Positions sent to the watch', () => workoutOutput.describePositions()),
  ]);
  addPanelSection('Time', createTimeControls(timeTravel));
  addPanelSection('Phone settings', [
    ...createPhoneControls(services, actions),
    ...createFailureControls(operationNames, actions),
  ]);
}
