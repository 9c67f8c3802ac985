import { HealthSdkStatus } from '../../../src/platform/native/RNIotHealthConnect';
import type { PanelControl } from '../../panel/panel';
import { nextCycleReminder } from '../cycleReminders';
import type { Happenings } from '../happenings';
import { grantNotificationAccess } from '../pairing';
import type { Services } from '../services';
import { JOURNEYS, SIGNALS, type Signal } from '../state';
import { button, choice, note, onOffChoice } from './controls';

const DELAYS = ['0', '1000', '5000', '14000'] as const;
/** The makers whose phones the app treats apart, and one of the others. */
const MAKERS = ['google', 'huawei', 'oneplus', 'vivo'] as const;
const HEALTH_PLATFORMS = {
  available: HealthSdkStatus.SDK_AVAILABLE,
  outdated: HealthSdkStatus.SDK_UNAVAILABLE_PROVIDER_UPDATE_REQUIRED,
  missing: HealthSdkStatus.SDK_UNAVAILABLE,
} as const;

type HealthPlatform = keyof typeof HEALTH_PLATFORMS;

function describeReminder({ value: { cycleReminders } }: Services['simulation']['phone']): string {
  const reminder = cycleReminders && nextCycleReminder(cycleReminders, Date.now());
  if (!reminder) return 'none';
  return `${new Date(reminder.time).toLocaleString()}: ${reminder.about} in ${reminder.days} days`;
}

/** The phone's own settings, and who holds it. */
export function phoneControls({ simulation, person }: Services, happenings: Happenings): PanelControl[] {
  const { phone, faults } = simulation;
  const platforms = Object.keys(HEALTH_PLATFORMS) as HealthPlatform[];
  return [
    onOffChoice(
      'Shows the app',
      () => !person.isElsewhere,
      (isShown) => (isShown ? person.openApp() : person.leaveApp('Home screen')),
    ),
    onOffChoice('Bluetooth', () => phone.value.isBluetoothOn, happenings.switchBluetooth),
    onOffChoice('Positioning', () => phone.value.isPositioningOn, happenings.switchPositioning),
    choice(
      'Moves',
      JOURNEYS,
      () => phone.value.journey,
      (journey) => phone.change({ journey }),
    ),
    choice(
      'Satellites',
      Object.keys(SIGNALS) as Signal[],
      () => phone.value.signal,
      (signal) => phone.change({ signal }),
    ),
    onOffChoice(
      'Grants what the app asks',
      () => phone.value.isWilling,
      (isWilling) => phone.change({ isWilling }),
    ),
    button('Take back all permissions', () => phone.change({ permissions: [], refusals: [] })),
    onOffChoice(
      'Shows notifications',
      () => phone.value.areNotificationsAllowed,
      (areNotificationsAllowed) => phone.change({ areNotificationsAllowed }),
    ),
    onOffChoice(
      'Notification access',
      () => phone.value.isNotificationAccessGranted,
      (isGranted) => grantNotificationAccess(simulation, isGranted),
    ),
    choice(
      'Maker',
      MAKERS,
      () => MAKERS.find((maker) => maker === phone.value.maker) ?? 'google',
      (maker) => phone.change({ maker }),
    ),
    choice(
      'Health platform',
      platforms,
      () => platforms.find((name) => HEALTH_PLATFORMS[name] === phone.value.healthPlatform) ?? 'available',
      (name) => phone.change({ healthPlatform: HEALTH_PLATFORMS[name] }),
    ),
    choice(
      'Answers after (ms)',
      DELAYS,
      () => DELAYS.find((delay) => Number(delay) === faults.delay) ?? '0',
      (delay) => happenings.slowDown(Number(delay)),
    ),
    choice(
      'Answers',
      ['as usual', 'in other forms'],
      () => (simulation.usesOtherForms ? 'in other forms' : 'as usual'),
      (forms) => {
        simulation.usesOtherForms = forms === 'in other forms';
      },
    ),
    button('Break the file transfer', happenings.failTransfer),
    note('Next cycle reminder', () => describeReminder(phone)),
  ];
}
