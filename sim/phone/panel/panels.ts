/*
 * Fills the panel section by section from the control builders. One set of happenings and one
 * chosen watch are created first and handed to the builders that need them, so a watch picked in
 * one section is the one the others show and act on.
 */
import { addPanelSection } from '../../panel/panel';
import { createHappenings } from '../happenings';
import type { Services } from '../services';
import type { TimeTravel } from '../timeTravel';
import { ChosenWatch } from './ChosenWatch';
import { note } from './controls';
import { failingOperation } from './failingOperation';
import { incomingControls } from './incomingControls';
import { phoneControls } from './phoneControls';
import { timeControls } from './timeControls';
import { watchControls } from './watchControls';
import { watchHoldings } from './watchHoldings';
import { watchLook } from './watchLook';

/** Puts everything that happens around the phone and its watches on the panel. */
export function addPanels(services: Services, operations: readonly string[], time: TimeTravel): void {
  // Must be shared: the buttons act through this object and the notes read their results from it.
  const happenings = createHappenings(services);
  const chosen = new ChosenWatch(services);

  const display = {
    kind: 'watch',
    label: 'Display',
    // Looks up the chosen watch on each call, so the display follows a change of choice.
    look: () => watchLook(chosen.current, services, happenings),
  } as const;
  addPanelSection('On the watch', [display, ...watchHoldings(services, happenings, chosen)], 'watch');
  addPanelSection('Watch', watchControls(services, happenings, chosen));
  addPanelSection('Messages and calls', incomingControls(services, happenings));
  // The notes call the methods on reports itself, which keeps their receiver, and only when a text
  // is wanted.
  const { reports } = services;
  addPanelSection('Workout on the phone', [
    note('Said', () => reports.describeSpeech()),
    note('Notice', () => reports.describeNotice()),
    note('Positions for the watch', () => reports.describePositions()),
  ]);
  addPanelSection('Time', timeControls(time));
  addPanelSection('Phone settings', [
    ...phoneControls(services, happenings),
    ...failingOperation(operations, happenings),
  ]);
}
