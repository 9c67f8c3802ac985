import appConfig from '../../../app.json';
import type {
  PhoneIdentityOperations,
  PhoneListenerOperations,
  PhonePermissionOperations,
} from '../../../src/platform/native/phoneServices';
import { hasApp } from '../apps';
import type { Services } from '../services';

const NO_NETWORK_TIME = '-1';
const timeZone = () => Intl.DateTimeFormat().resolvedOptions().timeZone;

export function phoneIdentity({ simulation }: Services): PhoneIdentityOperations {
  const { phone, around, kind } = simulation;
  return {
    getVersion: async () => appConfig.expo.version,
    getIMEI: async () => phone.value.clientId,
    getSystemModel: async () => (kind === 'android' ? 'Android phone' : 'iOS phone'),
    getNTPTimeStamp: () => around.cloud.networkTime().then(String, () => NO_NETWORK_TIME),
    getTimeZone: async () => timeZone(),
    getRoomModel: async () => phone.value.maker,
  };
}

export function phonePermissions({ simulation, person }: Services): PhonePermissionOperations {
  const { phone, around } = simulation;
  return {
    checkIsIgnoringBatteryOptimizations: async () => phone.value.isBatteryExempt,
    runBackground: async () => {
      person.visitPage('battery optimisation', { isBatteryExempt: true });
      return phone.value.isBatteryExempt;
    },
    isOpenNotification: async () => phone.value.areNotificationsAllowed,
    allowNotification: async () => person.visitPage('notifications', { areNotificationsAllowed: true }),
    goSettingPermission: async () => person.visitPage('permissions of the app'),
    openGPS: async () => person.visitPage('location', { isPositioningOn: true }),
    startSetting: async () => person.visitPage('settings'),
    initIosPermission: async () => undefined,
    setScreenDisable: (keepOn) => around.keepScreenOn(keepOn),
    startAutomatically: () => undefined,
  };
}

const WATCH_TIME = 1000;
/** Timers of a browser in the background are late, but not by this. */
const LEAP = 90_000;

export function phoneListeners({ simulation }: Services): PhoneListenerOperations {
  const { phone, around } = simulation;
  let watching: ReturnType<typeof around.clock.setInterval> | undefined;

  const stopWatching = () => {
    if (watching) around.clock.clearInterval(watching);
    watching = undefined;
  };

  return {
    startCallService: async () => undefined,
    startGetMusic: async () => undefined,

    getTimeChangeListener: async () => {
      stopWatching();
      let last = { now: around.clock.now(), zone: timeZone() };
      watching = around.clock.setInterval(() => {
        const current = { now: around.clock.now(), zone: timeZone() };
        const hasChanged = current.zone !== last.zone || Math.abs(current.now - last.now) > LEAP;
        last = current;
        if (hasChanged) around.emit('TimeChangeEvent', { value: 'isChange' });
      }, WATCH_TIME);
    },
    cancelChangeListener: async () => stopWatching(),

    setFemaleHealthNotificationTask: async (cycleReminders) => phone.change({ cycleReminders }),
    cancelFemaleHealthNotificationTask: async () => phone.change({ cycleReminders: null }),
    isSystemHasApp: async (packageName) => simulation.kind === 'android' && hasApp(packageName),
  };
}
