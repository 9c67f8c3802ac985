import { HealthSdkStatus } from '../../../src/platform/native/RNIotHealthConnect';
import type { PanelControl } from '../../panel/panel';
import { getNextCycleReminder } from '../cycleReminders';
import { setNotificationAccess } from '../pairing';
import type { PanelActions } from '../panelActions';
import type { Services } from '../services';
import { GPS_SIGNALS, type GpsSignal, MOVEMENTS } from '../state';
import { createButton, createChoice, createNote, createOnOffChoice } from './controls';

const RESPONSE_DELAYS_MS = ['0', '1000', '5000', '14000'] as const;
/** Manufacturers whose phones the app treats differently, and one of the others. */
const MANUFACTURERS = ['google', 'huawei', 'oneplus', 'vivo'] as const;
const HEALTH_PLATFORM_STATUSES = {
  available: HealthSdkStatus.SDK_AVAILABLE,
  outdated: HealthSdkStatus.SDK_UNAVAILABLE_PROVIDER_UPDATE_REQUIRED,
  missing: HealthSdkStatus.SDK_UNAVAILABLE,
} as const;

type HealthPlatformStatus = keyof typeof HEALTH_PLATFORM_STATUSES;

function describeNextCycleReminder({
  value: { cycleReminders },
}: Services['simulation']['phoneState']): string {
  const reminder = cycleReminders && getNextCycleReminder(cycleReminders, Date.now());
  if (!reminder) return 'none';
  return `${new Date(reminder.time).toLocaleString()}: ${reminder.event} in ${reminder.daysAhead} days`;
}

/** Creates the controls for the phone's settings and its user. */
export function createPhoneControls({ simulation, user }: Services, actions: PanelActions): PanelControl[] {
  const { phoneState, faults } = simulation;
  const healthPlatformStatuses = Object.keys(HEALTH_PLATFORM_STATUSES) as HealthPlatformStatus[];
  return [
    createOnOffChoice(
      'Shows the app',
      () => !user.isAppInBackground,
      (isShown) => (isShown ? user.openApp() : user.leaveApp('Home screen')),
    ),
    createOnOffChoice('Bluetooth', () => phoneState.value.isBluetoothOn, actions.setBluetooth),
    createOnOffChoice('Positioning', () => phoneState.value.isPositioningOn, actions.setPositioning),
    createChoice(
      'Moves',
      MOVEMENTS,
      () => phoneState.value.journey,
      (journey) => phoneState.update({ journey }),
    ),
    createChoice(
      'Satellites',
      Object.keys(GPS_SIGNALS) as GpsSignal[],
      () => phoneState.value.signal,
      (signal) => phoneState.update({ signal }),
    ),
    createOnOffChoice(
      'Grants what the app asks',
      () => phoneState.value.isWilling,
      (isWilling) => phoneState.update({ isWilling }),
    ),
    createButton('Take back all permissions', () => phoneState.update({ permissions: [], refusals: [] })),
    createOnOffChoice(
      'Shows notifications',
      () => phoneState.value.areNotificationsAllowed,
      (areNotificationsAllowed) => phoneState.update({ areNotificationsAllowed }),
    ),
    createOnOffChoice(
      'Notification access',
      () => phoneState.value.isNotificationAccessGranted,
      (isGranted) => setNotificationAccess(simulation, isGranted),
    ),
    createChoice(
      'Maker',
      MANUFACTURERS,
      () => MANUFACTURERS.find((manufacturer) => manufacturer === phoneState.value.maker) ?? 'google',
      (manufacturer) => phoneState.update({ maker: manufacturer }),
    ),
    createChoice(
      'Health platform',
      healthPlatformStatuses,
      () =>
        healthPlatformStatuses.find(
          (name) => HEALTH_PLATFORM_STATUSES[name] === phoneState.value.healthPlatform,
        ) ?? 'available',
      (name) => phoneState.update({ healthPlatform: HEALTH_PLATFORM_STATUSES[name] }),
    ),
    createChoice(
      'Answers after (ms)',
      RESPONSE_DELAYS_MS,
      () => RESPONSE_DELAYS_MS.find((delay) => Number(delay) === faults.delayMs) ?? '0',
      (delay) => actions.setResponseDelay(Number(delay)),
    ),
    createChoice(
      'Answers',
      ['as usual', 'in other forms'],
      () => (simulation.usesAlternativeFormats ? 'in other forms' : 'as usual'),
      (option) => {
        simulation.usesAlternativeFormats = option === 'in other forms';
      },
    ),
    createButton('Break the file transfer', actions.failTransfer),
    createNote('Next cycle reminder', () => describeNextCycleReminder(phoneState)),
  ];
}
