/*
 * Builds the panel controls for the watch: which one is selected, what its wearer does and what
 * happens to it. Small factories wrap the button and the switch so that an action receives the
 * watch selected at the time of the click. The picked sport and measurement are kept in closure
 * variables. Most changes go through the panel actions, while a call and a measurement act
 * directly on the watch.
 */
import type { PanelControl } from '../../panel/panel';
import type { Measurement } from '../../watch/healthAlerts';
import type { SimulatedWatch } from '../../watch/SimulatedWatch';
import { SPORT_PROFILES, type WatchSport } from '../../watch/sports';
import type { PanelActions } from '../panelActions';
import type { Services } from '../services';
import { createButton, createChoice, createOnOffChoice } from './controls';
import type { SelectedWatch } from './SelectedWatch';

/**
 * Only these levels can be set, but the reader shows the rounded current level, which may be
 * another one: 72.6 is read as '73'.
 */
const BATTERY_LEVELS = ['100', '50', '9'] as const;
/** Measurements that may cause an alert on the watch. */
const MEASUREMENTS: Readonly<Record<string, Measurement>> = {
  'pulse 72 at rest': { type: 'heart rate at rest', value: 72 },
  'pulse 135 at rest': { type: 'heart rate at rest', value: 135 },
  'pulse 165 at rest': { type: 'heart rate at rest', value: 165 },
  'pulse 42 at rest': { type: 'heart rate at rest', value: 42 },
  'pulse 190 in motion': { type: 'heart rate in motion', value: 190 },
  'blood oxygen 84 %': { type: 'blood oxygen', value: 84 },
};
/**
 * Taken from the profiles, so a sport added there is offered here too. The cast is needed because
 * Object.keys returns string[].
 */
const SPORTS = Object.keys(SPORT_PROFILES) as WatchSport[];

/** Creates the controls for what the wearer can do, and for what can happen to the watch. */
export function createWatchControls(
  { simulation: { watches } }: Services,
  actions: PanelActions,
  selectedWatch: SelectedWatch,
): PanelControl[] {
  // Belongs to the panel and not to a watch, so it stays the same when another watch is selected.
  let selectedSport: WatchSport = 'outdoor_running';
  // Empty until something is picked, which matches none of the measurements.
  let selectedMeasurement = '';

  // Must stay a function: a stored state would go on describing the watch that was selected first.
  const getState = () => selectedWatch.current.state.value;
  // Looks up the watch inside the click handler. Actions passed by name, such as showNextFace, get
  // it as their argument.
  const createWatchButton = (label: string, action: (watch: SimulatedWatch) => void) =>
    createButton(label, () => action(selectedWatch.current));
  // The reader takes no watch and has to look up the state itself, while the change handler is
  // given the watch.
  const createWatchSwitch = (
    label: string,
    isOn: () => boolean,
    onChange: (watch: SimulatedWatch, isOn: boolean) => void,
  ) => createOnOffChoice(label, isOn, (isEnabled) => onChange(selectedWatch.current, isEnabled));

  // Watches are picked by name and selected by their mac, so with two equal names the first would
  // win. Battery level and charging are set by one action, so each of the two controls passes on
  // the other's current value.
  return [
    createChoice(
      'Selected watch',
      watches.map(({ info }) => info.name),
      () => selectedWatch.current.info.name,
      (name) => selectedWatch.select(watches.find(({ info }) => info.name === name)?.mac ?? ''),
    ),
    createWatchButton('Confirm pairing', (watch) => actions.answerPairingRequest(watch, true)),
    createWatchButton('Reject pairing', (watch) => actions.answerPairingRequest(watch, false)),
    createWatchButton('Next watch face', actions.showNextFace),
    createWatchButton('Show QR code', actions.showQrCode),
    createWatchSwitch('In range', () => getState().isInReach, actions.setInReach),
    createChoice(
      'Battery (%)',
      BATTERY_LEVELS,
      () => String(Math.round(getState().battery)),
      (level) => actions.setBattery(selectedWatch.current, Number(level), getState().isCharging),
    ),
    createWatchSwitch(
      'Charging',
      () => getState().isCharging,
      (watch, isOn) => actions.setBattery(watch, getState().battery, isOn),
    ),
    createWatchSwitch(
      'On a call',
      () => getState().isOnCall,
      (watch, isOnCall) => watch.state.update({ isOnCall }),
    ),
    createChoice(
      'Measurement',
      Object.keys(MEASUREMENTS),
      () => selectedMeasurement,
      (option) => {
        selectedMeasurement = option;
        // The option is a plain string for the type checker, so the lookup is tested before use.
        const measurement = MEASUREMENTS[option];
        // Picking a measurement delivers it at once, with no button in between. Whether it leads
        // to an alert is left to the watch.
        if (measurement) selectedWatch.current.showHealthAlertIfNeeded(measurement);
      },
    ),
    createChoice(
      'Sport',
      SPORTS,
      () => selectedSport,
      (option) => {
        // Starts nothing yet; the start button reads this value when it is pressed.
        selectedSport = option;
      },
    ),
    createWatchButton('Start workout', (watch) => actions.startWorkout(watch, selectedSport)),
    createWatchButton('Pause or resume', actions.toggleWorkoutPause),
    createWatchButton('End workout', actions.endWorkout),
    createWatchButton('Request weather', actions.requestWeather),
    createWatchButton('Request GPS data', actions.requestAssistanceData),
    createWatchButton('Request heart rate statistics', actions.requestHeartStatistics),
    createWatchButton('Stop ringing', actions.stopRinging),
    createWatchButton('Start menstrual period', actions.startPeriod),
    createWatchButton('Undo menstrual period', actions.undoPeriod),
    createWatchButton('Remove pairing', actions.removePairing),
  ];
}
