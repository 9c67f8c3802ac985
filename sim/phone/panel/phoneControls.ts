/*
 * Builds the panel controls for the phone's own settings and for what its user does. Each choice
 * pairs a reader, which turns the stored state back into an option, with a writer that stores the
 * picked one. Plain settings go straight into the phone's state, while Bluetooth, location,
 * response delay and file transfer go through the panel actions. Where the stored value and the
 * label differ, a lookup table is searched in both directions.
 */
import { HealthSdkStatus } from '../../../src/platform/native/RNIotHealthConnect';
import type { PanelControl } from '../../panel/panel';
import { getNextCycleReminder } from '../cycleReminders';
import { setNotificationAccess } from '../pairing';
import type { PanelActions } from '../panelActions';
import type { Services } from '../services';
import { GPS_SIGNALS, type GpsSignal, type Movement } from '../state';
import { createButton, createChoice, createNote, createOnOffChoice } from './controls';

/**
 * Kept as strings because they double as options. The reader compares them as numbers, so a delay
 * of 5000 selects '5000', and a delay that isn't listed is shown as '0'.
 */
const RESPONSE_DELAYS_MS = ['0', '1000', '5000', '14000'] as const;
/** Manufacturers whose phones the app treats differently, and one of the others. */
const MANUFACTURERS = ['google', 'huawei', 'oneplus', 'vivo'] as const;
/** The phone's state stores these values, so only the labels may change. */
const MOVEMENTS_BY_LABEL: Readonly<Record<string, Movement>> = {
  'at workout speed': 'as the workout',
  none: 'not at all',
  'as this computer': 'with this machine',
  'without GPS': 'without a fix',
};
/**
 * Read in both directions: 'outdated' is stored as its SDK status, and the stored status is
 * searched here to find the label again. Two labels with the same status would both be shown as
 * the first one.
 */
const HEALTH_PLATFORM_STATUSES = {
  available: HealthSdkStatus.SDK_AVAILABLE,
  outdated: HealthSdkStatus.SDK_UNAVAILABLE_PROVIDER_UPDATE_REQUIRED,
  'not installed': HealthSdkStatus.SDK_UNAVAILABLE,
} as const;

/**
 * Derived from the table, so a new entry there becomes a valid option without a change here.
 */
type HealthPlatformStatus = keyof typeof HEALTH_PLATFORM_STATUSES;

/**
 * Takes the phone's state holder but reads its value at the time of the call, so the note follows
 * later changes to the reminders.
 */
function describeNextCycleReminder({
  value: { cycleReminders },
}: Services['simulation']['phoneState']): string {
  // Passes the current time, so the answer changes when the clock moves, even if the settings stay
  // the same.
  const reminder = cycleReminders && getNextCycleReminder(cycleReminders, Date.now());
  // Covers both cases: no reminder settings are stored, or the settings yield no coming reminder.
  if (!reminder) return 'none';
  return `${new Date(reminder.time).toLocaleString()}: ${reminder.event} in ${reminder.daysAhead} days`;
}

/** Creates the controls for the phone's settings and its user. */
export function createPhoneControls({ simulation, user }: Services, actions: PanelActions): PanelControl[] {
  // The state holder is kept, not its value, because the readers below must see the value at the
  // moment they run.
  const { phoneState, faults } = simulation;
  // Also serves the reader, which finds the label whose stored value matches: 'without a fix' is
  // shown as 'without GPS'. A value outside the table gives an empty string.
  const movementLabels = Object.keys(MOVEMENTS_BY_LABEL);
  // Object.keys is typed as string[], so the cast restores the label type that the table lookups
  // need.
  const healthPlatformStatuses = Object.keys(HEALTH_PLATFORM_STATUSES) as HealthPlatformStatus[];
  return [
    createOnOffChoice(
      'App in the foreground',
      () => !user.isAppInBackground,
      (isShown) => (isShown ? user.openApp() : user.leaveApp('Home screen')),
    ),
    createOnOffChoice('Bluetooth', () => phoneState.value.isBluetoothOn, actions.setBluetooth),
    createOnOffChoice('Location', () => phoneState.value.isPositioningOn, actions.setPositioning),
    createChoice(
      'Movement',
      movementLabels,
      () => movementLabels.find((label) => MOVEMENTS_BY_LABEL[label] === phoneState.value.journey) ?? '',
      (label) => phoneState.update({ journey: MOVEMENTS_BY_LABEL[label] }),
    ),
    createChoice(
      'GPS signal',
      Object.keys(GPS_SIGNALS) as GpsSignal[],
      () => phoneState.value.signal,
      (signal) => phoneState.update({ signal }),
    ),
    createOnOffChoice(
      'Grants permissions',
      () => phoneState.value.isWilling,
      (isWilling) => phoneState.update({ isWilling }),
    ),
    createButton('Revoke all permissions', () => phoneState.update({ permissions: [], refusals: [] })),
    createOnOffChoice(
      'App notifications',
      () => phoneState.value.areNotificationsAllowed,
      (areNotificationsAllowed) => phoneState.update({ areNotificationsAllowed }),
    ),
    createOnOffChoice(
      'Notification access',
      () => phoneState.value.isNotificationAccessGranted,
      (isGranted) => setNotificationAccess(simulation, isGranted),
    ),
    createChoice(
      'Manufacturer',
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
      'Response delay (ms)',
      RESPONSE_DELAYS_MS,
      () => RESPONSE_DELAYS_MS.find((delay) => Number(delay) === faults.delayMs) ?? '0',
      (delay) => actions.setResponseDelay(Number(delay)),
    ),
    createChoice(
      'Data format',
      ['default', 'other'],
      () => (simulation.usesAlternativeFormats ? 'other' : 'default'),
      (option) => {
        // This flag sits on the simulation itself, so it is set directly and not through the
        // phone's state update.
        simulation.usesAlternativeFormats = option === 'other';
      },
    ),
    createButton('Interrupt file transfer', actions.failTransfer),
    createNote('Next cycle reminder', () => describeNextCycleReminder(phoneState)),
  ];
}
