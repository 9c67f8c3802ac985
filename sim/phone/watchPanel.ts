import { HealthFuctionType, WatchSettings } from '../../src/device/enumerations';
import type { PanelControl } from '../panel/panel';
import type { SimulatedWatch } from '../watch/SimulatedWatch';
import { EFFORTS, type WatchSport } from '../watch/sports';
import type { Happenings } from './happenings';
import { button, choice, note, onOffChoice } from './panelControls';
import type { Services } from './services';

const BATTERY_LEVELS = ['100', '50', '9'] as const;
const SPORTS = Object.keys(EFFORTS) as WatchSport[];

function stateOf(watch: SimulatedWatch, { simulation, binder, linkedWorkout }: Services): string {
  const { running, isRinging, battery } = watch.state.value;
  const parts = [simulation.links.isOpen(watch.mac) ? 'connected' : 'not connected'];
  if (binder.asking === watch.mac) parts.push('asks whether to join the phone');
  if (isRinging) parts.push('rings');
  if (running) parts.push(`${running.pausedAt === undefined ? 'records' : 'pauses'} ${running.sport}`);
  if (linkedWorkout.isOn(watch)) parts.push("follows the phone's workout");
  return [...parts, `battery ${Math.round(battery)} %`].join(', ');
}

/** What the wearer of a watch can do, and what can happen to it. */
export function watchControls(
  watch: SimulatedWatch,
  services: Services,
  happenings: Happenings,
): PanelControl[] {
  const state = () => watch.state.value;
  const isOn = (name: string) => () => state().settings.switches[name] === true;
  let sport: WatchSport = 'outdoor_running';

  return [
    note('State', () => stateOf(watch, services)),
    button('Show its code', () => happenings.showCode(watch)),
    button('Confirm', () => happenings.answerOnWatch(watch, true)),
    button('Refuse', () => happenings.answerOnWatch(watch, false)),
    onOffChoice(
      'In reach',
      () => state().isInReach,
      (isInReach) => happenings.putInReach(watch, isInReach),
    ),
    choice(
      'Battery',
      BATTERY_LEVELS,
      () => BATTERY_LEVELS.find((level) => state().battery >= Number(level)) ?? '9',
      (level) => happenings.setBattery(watch, Number(level), state().isCharging),
    ),
    onOffChoice(
      'Charging',
      () => state().isCharging,
      (isCharging) => happenings.setBattery(watch, state().battery, isCharging),
    ),
    onOffChoice(
      'On a call',
      () => state().isOnCall,
      (isOnCall) => watch.state.change({ isOnCall }),
    ),
    choice(
      'Sport',
      SPORTS,
      () => sport,
      (option) => {
        sport = option;
      },
    ),
    button('Start workout', () => happenings.startWorkout(watch, sport)),
    button('Pause or resume', () => happenings.pauseOrResumeWorkout(watch)),
    button('End workout', () => happenings.endWorkout(watch)),
    onOffChoice('Do not disturb', isOn(WatchSettings.disturb_mode), (on) =>
      happenings.turnSwitch(watch, 'disturb', on),
    ),
    onOffChoice('Raise to wake', isOn(WatchSettings.bright_screen), (on) =>
      happenings.turnSwitch(watch, 'bright', on),
    ),
    onOffChoice('Measures the heart', isOn(HealthFuctionType.heart_rate_detect), (on) =>
      watch.changeSwitch(HealthFuctionType.heart_rate_detect, on),
    ),
    button('Ask for the weather', () => happenings.askForWeather(watch)),
    button('Ask for GPS data', () => happenings.askForAssistance(watch)),
    button('Ask for heart statistics', () => happenings.askForHeartStatistics(watch)),
    button('Stop ringing', () => happenings.stopRinging(watch)),
    button('A period begins', () => happenings.beginPeriod(watch)),
    button('Remove the pairing', () => happenings.removePairing(watch)),
  ];
}
