/*
 * Answers the app's questions about the phone, its permissions and its clock, mostly straight from
 * `phoneState`. Permission operations change that state through visits to the system settings,
 * where the change is handed over as a callback. The clock listener polls the time and emits an
 * event when the displayed minute or time zone differs.
 */
import appConfig from '../../../app.json';
import type {
  PhoneIdentityOperations,
  PhoneListenerOperations,
  PhonePermissionOperations,
} from '../../../src/platform/native/phoneServices';
import { isAppInstalled } from '../installedApps';
import type { Services } from '../services';

const NO_NETWORK_TIME = '-1';
const getTimeZone = () => Intl.DateTimeFormat().resolvedOptions().timeZone;

export function createIdentityOperations({ simulation }: Services): PhoneIdentityOperations {
  const { phoneState, environment, os } = simulation;
  return {
    getVersion: async () => appConfig.expo.version,
    getIMEI: async () => phoneState.value.clientId,
    // Real model names may contain letters that HTTP headers don't allow.
    getSystemModel: async () => (os === 'android' ? 'Łuk 5' : 'Łuk i5'),
    // The second argument of `then` turns a failed request into the text "-1", so callers have to
    // compare the value and can't rely on a rejection.
    getNTPTimeStamp: () => environment.cloud.getNetworkTime().then(String, () => NO_NETWORK_TIME),
    getTimeZone: async () => getTimeZone(),
    getRoomModel: async () => phoneState.value.maker,
  };
}

export function createPermissionOperations({ simulation, user }: Services): PhonePermissionOperations {
  const { phoneState, environment } = simulation;
  /** Opens the system settings without waiting for the user to return. */
  const openSystemSettings = (title: string, changeSetting?: () => void) =>
    void user.visitSystemSettings(title, changeSetting);

  return {
    checkIsIgnoringBatteryOptimizations: async () => phoneState.value.isBatteryExempt,
    runBackground: async () => {
      // Unlike the other settings operations, this one waits for the visit, because its result is
      // read from the state afterwards.
      await user.visitSystemSettings('Battery optimisation', () =>
        phoneState.update({ isBatteryExempt: true }),
      );
      return phoneState.value.isBatteryExempt;
    },
    isOpenNotification: async () => phoneState.value.areNotificationsAllowed,
    allowNotification: async () =>
      openSystemSettings('Notifications of QIV Watch', () =>
        phoneState.update({ areNotificationsAllowed: true }),
      ),
    goSettingPermission: async () =>
      openSystemSettings('Permissions of QIV Watch', () => {
        const { permissions, refusals } = phoneState.value;
        // Refused permissions become granted, and the set removes duplicates: granted A with
        // refused A and B gives A and B. Emptying the refusals in the same update keeps a
        // permission from being in both lists.
        phoneState.update({ permissions: [...new Set([...permissions, ...refusals])], refusals: [] });
      }),
    openGPS: async () =>
      openSystemSettings('Positioning', () => phoneState.update({ isPositioningOn: true })),
    startSetting: async () => openSystemSettings('Settings'),
    initIosPermission: async () => undefined,
    setScreenDisable: (keepOn) => environment.setKeepScreenOn(keepOn),
    startAutomatically: () => undefined,
  };
}

/**
 * Polling every second means that a new minute is noticed about a second after it starts at the
 * latest.
 */
const CLOCK_CHECK_INTERVAL_MS = 1000;
const MINUTE_MS = 60_000;

export function createListenerOperations({ simulation }: Services): PhoneListenerOperations {
  const { phoneState, environment } = simulation;
  let clockTimer: ReturnType<typeof environment.clock.setInterval> | undefined;

  // May be called when no timer is running, so cancelling twice does no harm.
  const stopClockTimer = () => {
    if (clockTimer) environment.clock.clearInterval(clockTimer);
    clockTimer = undefined;
  };

  return {
    startCallService: async () => phoneState.update({ isCallServiceOn: true }),
    startGetMusic: async () => undefined,

    getTimeChangeListener: async () => {
      // A repeated call replaces the timer. Otherwise the old one would keep running, each minute
      // would be reported twice, and cancelling would stop only the newer timer.
      stopClockTimer();
      // Returns the minute and time zone that clocks in the app show. The app updates its clocks only on
      // `TimeChangeEvent`.
      const getShownTime = () => `${Math.floor(environment.clock.now() / MINUTE_MS)} ${getTimeZone()}`;
      let lastShownTime = getShownTime();
      clockTimer = environment.clock.setInterval(() => {
        // The text contains the time zone too, so a change of zone is reported even within the
        // same minute.
        if (getShownTime() === lastShownTime) return;
        lastShownTime = getShownTime();
        environment.emit('TimeChangeEvent', { value: 'isChange' });
      }, CLOCK_CHECK_INTERVAL_MS);
    },
    cancelChangeListener: async () => stopClockTimer(),

    setFemaleHealthNotificationTask: async (cycleReminders) => phoneState.update({ cycleReminders }),
    cancelFemaleHealthNotificationTask: async () => phoneState.update({ cycleReminders: null }),
    // On iOS the answer is false for every app.
    isSystemHasApp: async (packageName) => simulation.os === 'android' && isAppInstalled(packageName),
  };
}
