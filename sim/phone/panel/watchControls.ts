import type { PanelControl } from '../../panel/panel';
import type { Reading } from '../../watch/healthAlerts';
import type { SimulatedWatch } from '../../watch/SimulatedWatch';
import { EFFORTS, type WatchSport } from '../../watch/sports';
import type { Happenings } from '../happenings';
import type { Services } from '../services';
import type { ChosenWatch } from './ChosenWatch';
import { button, choice, onOffChoice } from './controls';

const BATTERY_LEVELS = ['100', '50', '9'] as const;
/** What the watch may have to warn of. */
const READINGS: Readonly<Record<string, Reading>> = {
  'pulse 72 at rest': { kind: 'pulse at rest', value: 72 },
  'pulse 135 at rest': { kind: 'pulse at rest', value: 135 },
  'pulse 165 at rest': { kind: 'pulse at rest', value: 165 },
  'pulse 42 at rest': { kind: 'pulse at rest', value: 42 },
  'pulse 190 in motion': { kind: 'pulse in motion', value: 190 },
  'blood oxygen 84 %': { kind: 'blood oxygen', value: 84 },
};
const SPORTS = Object.keys(EFFORTS) as WatchSport[];

/** What the wearer of a watch can do, and what can happen to it. */
export function watchControls(
  { simulation: { watches } }: Services,
  happenings: Happenings,
  chosen: ChosenWatch,
): PanelControl[] {
  let sport: WatchSport = 'outdoor_running';
  let felt = '';

  const state = () => chosen.current.state.value;
  const press = (label: string, act: (watch: SimulatedWatch) => void) =>
    button(label, () => act(chosen.current));
  const turn = (label: string, isOn: () => boolean, change: (watch: SimulatedWatch, isOn: boolean) => void) =>
    onOffChoice(label, isOn, (on) => change(chosen.current, on));

  return [
    choice(
      'Name',
      watches.map(({ model }) => model.name),
      () => chosen.current.model.name,
      (name) => chosen.pick(watches.find(({ model }) => model.name === name)?.mac ?? ''),
    ),
    press('Confirm', (one) => happenings.answerOnWatch(one, true)),
    press('Refuse', (one) => happenings.answerOnWatch(one, false)),
    press('Next face', happenings.showNextFace),
    press('Show its code', happenings.showCode),
    turn('In reach', () => state().isInReach, happenings.putInReach),
    choice(
      'Battery',
      BATTERY_LEVELS,
      () => String(Math.round(state().battery)),
      (level) => happenings.setBattery(chosen.current, Number(level), state().isCharging),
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
        sport = option;
      },
    ),
    choice(
      'Body',
      Object.keys(READINGS),
      () => felt,
      (option) => {
        felt = option;
        const reading = READINGS[option];
        if (reading) chosen.current.feel(reading);
      },
    ),
    press('Start workout', (one) => happenings.startWorkout(one, sport)),
    press('Pause or resume', happenings.pauseOrResumeWorkout),
    press('End workout', happenings.endWorkout),
    press('Ask for the weather', happenings.askForWeather),
    press('Ask for GPS data', happenings.askForAssistance),
    press('Ask for heart statistics', happenings.askForHeartStatistics),
    press('Stop ringing', happenings.stopRinging),
    press('A period begins', happenings.beginPeriod),
    press('No period after all', happenings.takeBackPeriod),
    press('Remove the pairing', happenings.removePairing),
  ];
}
