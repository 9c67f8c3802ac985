/*
 * Builds the panel's controls for one watch at a time. The controls hold functions instead of
 * values, so each of them finds the current watch when it is read or pressed, and then passes it
 * to `happenings` or changes the watch directly. The selected watch, the last connected one and
 * the sport live in variables of `watchControls`, so they last as long as the returned controls
 * and start anew with the next call.
 */
import { HealthFuctionType, WatchSettings } from '../../src/device/enumerations';
import type { PanelControl } from '../panel/panel';
import type { SimulatedWatch } from '../watch/SimulatedWatch';
import { EFFORTS, type WatchSport } from '../watch/sports';
import type { Happenings } from './happenings';
import { button, choice, note, onOffChoice } from './panelControls';
import type { Services } from './services';

/**
 * The control compares these with the rounded battery level: 49.6 selects '50', while 62 matches
 * none of them and selects nothing.
 */
const BATTERY_LEVELS = ['100', '50', '9'] as const;
/**
 * `Object.keys` returns plain strings, hence the cast. A sport that is added to `EFFORTS` also
 * appears in the panel.
 */
const SPORTS = Object.keys(EFFORTS) as WatchSport[];

function describe(watch: SimulatedWatch, { simulation, binder, linkedWorkout }: Services): string {
  const { running, isRinging, battery } = watch.state.value;
  const parts = [simulation.links.isOpen(watch.mac) ? 'connected' : 'not connected'];
  if (binder.asking === watch.mac) parts.push('asks whether to join the phone');
  if (isRinging) parts.push('rings');
  // A workout counts as paused as soon as `pausedAt` is set, even if it were 0.
  if (running) parts.push(`${running.pausedAt === undefined ? 'records' : 'pauses'} ${running.sport}`);
  if (linkedWorkout.isOn(watch)) parts.push("follows the phone's workout");
  return [...parts, `battery ${Math.round(battery)}%`].join(', ');
}

/** What the wearer of a watch can do, and what can happen to it: to the one that is chosen, or connected. */
export function watchControls(services: Services, happenings: Happenings): PanelControl[] {
  const { simulation, binder } = services;
  const { watches, links } = simulation;
  // Stays undefined until the user picks a name. From then on, the pick wins over the last
  // connected watch.
  let chosen: SimulatedWatch | undefined;
  let lastConnected = '';
  let sport: WatchSport = 'outdoor_running';

  // Finds the watch that the controls act on. It also remembers the connected one, so it has an
  // effect each time it is called.
  const watch = (): SimulatedWatch => {
    // Who takes a watch away wants to bring the same one back.
    lastConnected = links.macs[0] ?? lastConnected;
    // A watch that asks to join comes first, even before the picked one, so that "Confirm" and
    // "Refuse" reach it. The pick applies again when the request is over.
    const name = binder.asking ?? chosen?.mac ?? lastConnected;
    // Falls back to the first watch if none has this name. The cast relies on a list that is not
    // empty.
    return simulation.watchNamed(name) ?? (watches[0] as SimulatedWatch);
  };
  const state = () => watch().state.value;
  // Looks up the watch at the time of the press, not when the button is created. `act` is called
  // without its object, so the functions of `happenings` that are passed directly must not depend
  // on `this`.
  const press = (label: string, act: (watch: SimulatedWatch) => void) => button(label, () => act(watch()));
  const turn = (label: string, isOn: () => boolean, change: (watch: SimulatedWatch, isOn: boolean) => void) =>
    onOffChoice(label, isOn, (on) => change(watch(), on));
  // A switch that is missing from the settings counts as off.
  const switchOn = (name: string) => () => state().settings.switches[name] === true;

  return [
    choice(
      'Name',
      watches.map(({ model }) => model.name),
      () => watch().model.name,
      (name) => {
        chosen = watches.find(({ model }) => model.name === name);
      },
    ),
    note('State', () => describe(watch(), services)),
    press('Confirm', (one) => happenings.answerOnWatch(one, true)),
    press('Refuse', (one) => happenings.answerOnWatch(one, false)),
    press('Show its code', happenings.showCode),
    turn('In reach', () => state().isInReach, happenings.putInReach),
    choice(
      'Battery',
      BATTERY_LEVELS,
      () => BATTERY_LEVELS.find((level) => Math.round(state().battery) === Number(level)) ?? '',
      (level) => happenings.setBattery(watch(), Number(level), state().isCharging),
    ),
    turn(
      'Charging',
      () => state().isCharging,
      (one, isOn) => happenings.setBattery(one, state().battery, isOn),
    ),
    turn(
      'On a call',
      () => state().isOnCall,
      (one, isOnCall) => one.state.change({ isOnCall }),
    ),
    choice(
      'Sport',
      SPORTS,
      () => sport,
      (option) => {
        // Has no effect on a running workout. The value is used at the next press of "Start
        // workout".
        sport = option;
      },
    ),
    press('Start workout', (one) => happenings.startWorkout(one, sport)),
    press('Pause or resume', happenings.pauseOrResumeWorkout),
    press('End workout', happenings.endWorkout),
    turn('Do not disturb', switchOn(WatchSettings.disturb_mode), (one, isOn) =>
      happenings.turnSwitch(one, 'disturb', isOn),
    ),
    turn('Raise to wake', switchOn(WatchSettings.bright_screen), (one, isOn) =>
      happenings.turnSwitch(one, 'bright', isOn),
    ),
    turn('Measures the heart', switchOn(HealthFuctionType.heart_rate_detect), (one, isOn) =>
      one.changeSwitch(HealthFuctionType.heart_rate_detect, isOn),
    ),
    press('Ask for the weather', happenings.askForWeather),
    press('Ask for GPS data', happenings.askForAssistance),
    press('Ask for heart statistics', happenings.askForHeartStatistics),
    press('Stop ringing', happenings.stopRinging),
    press('A period begins', happenings.beginPeriod),
    press('Remove the pairing', happenings.removePairing),
  ];
}
