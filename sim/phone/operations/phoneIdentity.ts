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
    // Not every maker's letters fit into a header.
    getSystemModel: async () => (kind === 'android' ? 'Łuk 5' : 'Łuk i5'),
    getNTPTimeStamp: () => around.cloud.networkTime().then(String, () => NO_NETWORK_TIME),
    getTimeZone: async () => timeZone(),
    getRoomModel: async () => phone.value.maker,
  };
}

export function phonePermissions({ simulation, person }: Services): PhonePermissionOperations {
  const { phone, around } = simulation;
  /** The app doesn't wait for the person. */
  const open = (page: string, doAsHoped?: () => void) => void person.visitPage(page, doAsHoped);

  return {
    checkIsIgnoringBatteryOptimizations: async () => phone.value.isBatteryExempt,
    runBackground: async () => {
      await person.visitPage('Battery optimisation', () => phone.change({ isBatteryExempt: true }));
      return phone.value.isBatteryExempt;
    },
    isOpenNotification: async () => phone.value.areNotificationsAllowed,
    allowNotification: async () =>
      open('Notifications of QIV Watch', () => phone.change({ areNotificationsAllowed: true })),
    goSettingPermission: async () =>
      open('Permissions of QIV Watch', () => {
        const { permissions, refusals } = phone.value;
        phone.change({ permissions: [...new Set([...permissions, ...refusals])], refusals: [] });
      }),
    openGPS: async () => open('Positioning', () => phone.change({ isPositioningOn: true })),
    startSetting: async () => open('Settings'),
    initIosPermission: async () => undefined,
    setScreenDisable: (keepOn) => around.keepScreenOn(keepOn),
    startAutomatically: () => undefined,
  };
}

const WATCH_TIME = 1000;
const MINUTE = 60_000;

export function phoneListeners({ simulation }: Services): PhoneListenerOperations {
  const { phone, around } = simulation;
  let watching: ReturnType<typeof around.clock.setInterval> | undefined;

  const stopWatching = () => {
    if (watching) around.clock.clearInterval(watching);
    watching = undefined;
  };

  return {
    startCallService: async () => phone.change({ isCallServiceOn: true }),
    startGetMusic: async () => undefined,

    getTimeChangeListener: async () => {
      stopWatching();
      // What a clock on the screen shows: it would stand still without a word at each minute.
      const shownTime = () => `${Math.floor(around.clock.now() / MINUTE)} ${timeZone()}`;
      let last = shownTime();
      watching = around.clock.setInterval(() => {
        if (shownTime() === last) return;
        last = shownTime();
        around.emit('TimeChangeEvent', { value: 'isChange' });
      }, WATCH_TIME);
    },
    cancelChangeListener: async () => stopWatching(),

    setFemaleHealthNotificationTask: async (cycleReminders) => phone.change({ cycleReminders }),
    cancelFemaleHealthNotificationTask: async () => phone.change({ cycleReminders: null }),
    isSystemHasApp: async (packageName) => simulation.kind === 'android' && hasApp(packageName),
  };
}
