/*
 * Fills the panel with sections for the watch, messages, the workout, time and the phone's
 * settings. `addPanels` creates one `Happenings` and one `ChosenWatch` and shares them between the
 * sections, so that they act on the same watch and the same events. Controls get functions instead
 * of values: one reads the current state when the panel asks, another changes it. The picked app
 * and the failing operation aren't part of the phone's state; they live in the closures of the
 * functions that build their controls.
 */
import { HealthSdkStatus } from '../../src/platform/native/RNIotHealthConnect';
import { addPanelSection, type PanelControl } from '../panel/panel';
import { ChosenWatch } from './ChosenWatch';
import { nextCycleReminder } from './cycleReminders';
import { FAILING, type Failing } from './failures';
import { createHappenings, type Happenings } from './happenings';
import { NOTICE_SOURCES } from './noticeSources';
import { grantNotificationAccess } from './pairing';
import { button, choice, note, onOffChoice } from './panelControls';
import type { Services } from './services';
import { JOURNEYS, SIGNALS, type Signal } from './state';
import type { TimeTravel } from './timeTravel';
import { watchHoldings } from './watchHoldings';
import { watchLook } from './watchLook';
import { watchControls } from './watchPanel';

const HOUR = 60 * 60 * 1000;
/**
 * An hour of the day in local time, as `setHours` takes it.
 */
const MORNING = 8;
/**
 * Milliseconds, written as strings because the options of a choice are strings. They are converted
 * with `Number` to compare or apply them, so an entry has to be a plain number.
 */
const DELAYS = ['0', '1000', '5000'] as const;
/** The makers whose phones the app treats apart, and one of the others. */
const MAKERS = ['google', 'huawei', 'oneplus', 'vivo'] as const;
/**
 * Maps the panel's names to the statuses of the health SDK. `phoneControls` also searches it
 * backwards, from status to name, so two names with the same status would both show as the first.
 */
const HEALTH_PLATFORMS = {
  available: HealthSdkStatus.SDK_AVAILABLE,
  outdated: HealthSdkStatus.SDK_UNAVAILABLE_PROVIDER_UPDATE_REQUIRED,
  missing: HealthSdkStatus.SDK_UNAVAILABLE,
} as const;

type HealthPlatform = keyof typeof HEALTH_PLATFORMS;

/**
 * Returns the milliseconds until the next 8:00. At 7:30 that is 1,800,000; at 9:00 it is the next
 * day's 8:00. Exactly at 8:00 the `<=` also moves on a day, so the result is never zero. `setDate`
 * handles the end of a month, and the difference stays right when the clocks change overnight.
 */
function untilMorning(): number {
  const now = new Date();
  const morning = new Date(now);
  morning.setHours(MORNING, 0, 0, 0);
  if (morning <= now) morning.setDate(morning.getDate() + 1);
  return morning.getTime() - now.getTime();
}

/**
 * Gives 'none' both when no reminders are stored and when `nextCycleReminder` finds none after the
 * present moment.
 */
function describeReminder({ value: { cycleReminders } }: Services['simulation']['phone']): string {
  const reminder = cycleReminders && nextCycleReminder(cycleReminders, Date.now());
  if (!reminder) return 'none';
  return `${new Date(reminder.time).toLocaleString()}: ${reminder.about} in ${reminder.days} days`;
}

/**
 * Where the phone's state may hold a value that isn't offered, the getter falls back to an option:
 * an unlisted maker shows as 'google', an unlisted delay as '0'. That affects only the display;
 * the state changes when the user picks something.
 */
function phoneControls({ simulation, person }: Services, happenings: Happenings): PanelControl[] {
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
    button('Break the file transfer', happenings.failTransfer),
    note('Next cycle reminder', () => describeReminder(phone)),
  ];
}

function incomingControls(
  { simulation: { phone }, person }: Services,
  happenings: Happenings,
): PanelControl[] {
  // Remembers the choice between presses. The message button reads it when it is pressed, not when
  // the controls are built, so a later choice applies to the next message.
  let app = 'Text messages';
  return [
    choice(
      'App',
      NOTICE_SOURCES.map(({ name }) => name),
      () => app,
      (name) => {
        app = name;
      },
    ),
    button('A message arrives', () => happenings.receiveMessage(app)),
    button('Mum calls', happenings.receiveCall),
    onOffChoice(
      'The phone is locked',
      () => phone.value.isLocked,
      (isLocked) => (isLocked ? person.lock() : person.openApp()),
    ),
    note('Last', happenings.lastNotice),
  ];
}

function failingOperation(operations: readonly string[], happenings: Happenings): PanelControl[] {
  const none = 'nothing';
  let failing = none;
  let way: Failing = 'with an error';
  // Ends the earlier failure before setting the new one, so moving from one operation to another
  // doesn't leave both failing. With 'nothing' selected it only clears. Both choices must store
  // their value before they call this, as it reads the variables and takes no arguments.
  const apply = () => {
    happenings.endFailures();
    if (failing !== none) happenings.fail(failing, way);
  };
  return [
    choice(
      'Fails to do',
      [none, ...operations],
      () => failing,
      (operation) => {
        failing = operation;
        apply();
      },
    ),
    choice(
      'It fails',
      Object.keys(FAILING) as Failing[],
      () => way,
      (option) => {
        way = option;
        apply();
      },
    ),
  ];
}

/** Puts everything that happens around the phone and its watches on the panel. */
export function addPanels(services: Services, operations: readonly string[], time: TimeTravel): void {
  const happenings = createHappenings(services);
  const chosen = new ChosenWatch(services);

  // `look` asks for `chosen.current` on each call, so the display follows the chosen watch without
  // being added again.
  const display = {
    kind: 'watch',
    label: 'Display',
    look: () => watchLook(chosen.current, services, happenings),
  } as const;
  addPanelSection('On the watch', [display, ...watchHoldings(services, happenings, chosen)], 'watch');
  addPanelSection('Watch', watchControls(services, happenings, chosen));
  addPanelSection('Messages and calls', incomingControls(services, happenings));
  const { reports } = services;
  // The arrow functions call the methods on `reports`, which keeps `this` intact. Passing the bare
  // methods would lose it.
  addPanelSection('Workout on the phone', [
    note('Said', () => reports.describeSpeech()),
    note('Notice', () => reports.describeNotice()),
    note('Positions for the watch', () => reports.describePositions()),
  ]);
  // `untilMorning` runs when the button is pressed. Calculated in advance, the span would be too
  // long by the time that has passed since.
  addPanelSection('Time', [
    note('The phone says', () => new Date().toLocaleString()),
    button('An hour passes', () => time.pass(HOUR)),
    button('Eight hours pass', () => time.pass(8 * HOUR)),
    button('The night passes', () => time.pass(untilMorning())),
  ]);
  // The failure controls come last and offer the names in `operations`, so an operation can be
  // made to fail only if the caller lists it.
  addPanelSection('Phone settings', [
    ...phoneControls(services, happenings),
    ...failingOperation(operations, happenings),
  ]);
}
