import { addPanelSection, type PanelControl } from '../panel/panel';
import type { SimulatedWatch } from '../watch/SimulatedWatch';
import { createHappenings, type Happenings } from './happenings';
import type { Services } from './services';

const HOUR = 60 * 60 * 1000;
const MORNING = 8;

function onOff(label: string, isOn: () => boolean, change: (isOn: boolean) => void): PanelControl {
  return {
    kind: 'choice',
    label,
    options: ['on', 'off'],
    current: () => (isOn() ? 'on' : 'off'),
    choose: (option) => change(option === 'on'),
  };
}

function untilMorning(): number {
  const now = new Date();
  const morning = new Date(now).setHours(MORNING, 0, 0, 0);
  return (morning > now.getTime() ? morning : new Date(morning).setDate(now.getDate() + 1)) - now.getTime();
}

function watchControls(watch: SimulatedWatch, services: Services, happenings: Happenings): PanelControl[] {
  const { links } = services.simulation;
  const say = (isWelcome: boolean) => () => {
    if (services.binder.asking === watch.mac) happenings.answerOnWatch(isWelcome);
  };
  return [
    {
      kind: 'note',
      label: 'State',
      text: () => {
        if (services.binder.asking === watch.mac) return 'asks whether to join the phone';
        return links.isOpen(watch.mac) ? 'connected' : 'not connected';
      },
    },
    { kind: 'button', label: 'Confirm', press: say(true) },
    { kind: 'button', label: 'Refuse', press: say(false) },
    onOff(
      'In reach',
      () => watch.state.value.isInReach,
      (isInReach) => happenings.putInReach(watch, isInReach),
    ),
    { kind: 'button', label: 'Forget the phone', press: () => happenings.forgetPhone(watch) },
  ];
}

/** Puts everything that happens around the phone and its watches on the panel. */
export function addPanels(services: Services, letTimePass: (ms: number) => void): void {
  const { simulation } = services;
  const happenings = createHappenings(services);

  for (const watch of simulation.watches) {
    addPanelSection(watch.model.name, watchControls(watch, services, happenings));
  }
  addPanelSection('Bluetooth', [
    onOff('Bluetooth', () => simulation.phone.value.isBluetoothOn, happenings.switchBluetooth),
    { kind: 'button', label: 'Forget all watches', press: happenings.forgetWatches },
  ]);
  addPanelSection('Time', [
    { kind: 'note', label: 'The phone says', text: () => new Date().toLocaleString() },
    { kind: 'button', label: 'An hour passes', press: () => letTimePass(HOUR) },
    { kind: 'button', label: 'Eight hours pass', press: () => letTimePass(8 * HOUR) },
    { kind: 'button', label: 'The night passes', press: () => letTimePass(untilMorning()) },
  ]);
}
