import type {
  PermissionAnswers,
  PhonePermission,
  SystemServices,
} from '../../src/platform/native/SystemServices';
import { INSTALLED_APPS } from './apps';
import type { Services } from './services';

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
    installedApps: async () => (simulation.kind === 'android' ? [...INSTALLED_APPS] : []),
    onCodeShown: (handler) => {
      camera.add(handler);
      return { remove: () => camera.delete(handler) };
    },
  };
}
