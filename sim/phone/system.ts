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
  const answers = (names: readonly PhonePermission[]): PermissionAnswers =>
    Object.fromEntries(names.map((name) => [name, person.hasGranted(name) ? 'granted' : 'denied']));

  return {
    checkPermissions: async (names) => {
      await simulation.isReady;
      return answers(names);
    },
    requestPermissions: async (names) => {
      await simulation.isReady;
      person.answerRequest(names);
      return answers(names);
    },
    installedApps: async () => (simulation.kind === 'android' ? [...INSTALLED] : []),
    onCodeShown: (handler) => {
      camera.add(handler);
      return { remove: () => camera.delete(handler) };
    },
  };
}
