import type {
  InstalledAppInfo,
  PermissionAnswers,
  PhonePermission,
  SystemServices,
} from '../../src/platform/native/SystemServices';
import type { Services } from './services';

const APPS: readonly (readonly [packageName: string, appName: string])[] = [
  ['com.whatsapp', 'WhatsApp'],
  ['org.telegram.messenger', 'Telegram'],
  ['com.instagram.android', 'Instagram'],
  ['com.example.trains', 'Trains'],
  ['com.example.recipes', 'Recipes'],
];

const INSTALLED: readonly InstalledAppInfo[] = APPS.map(([packageName, appName]) => ({
  packageName,
  appName,
  versionName: '1.0',
  icon: '',
}));

/** The system of the simulated phone. */
export function simulatedSystem({ simulation, person, camera }: Services): SystemServices {
  const { phone, kind } = simulation;

  const answers = (names: readonly PhonePermission[]): PermissionAnswers => {
    const { permissions } = phone.value;
    return Object.fromEntries(names.map((name) => [name, permissions.includes(name) ? 'granted' : 'denied']));
  };

  return {
    checkPermissions: async (names) => {
      await simulation.isReady;
      return answers(names);
    },
    requestPermissions: async (names) => {
      await simulation.isReady;
      if (person.isWilling) {
        phone.change({ permissions: [...new Set([...phone.value.permissions, ...names])] });
      }
      return answers(names);
    },
    installedApps: async () => (kind === 'android' ? [...INSTALLED] : []),
    onCodeShown: (handler) => {
      camera.add(handler);
      return { remove: () => camera.delete(handler) };
    },
  };
}
