import type {
  PermissionAnswer,
  PermissionAnswers,
  PhonePermission,
  SystemServices,
} from '../../src/platform/native/SystemServices';
import { INSTALLED_APPS } from './apps';
import type { Services } from './services';

/** After so many refusals the system asks no more. */
const PATIENCE = { ios: 1, android: 2 } as const;

/** The languages that somebody has installed a voice for. */
const VOICES = ['de-DE', 'en-GB', 'en-US', 'es-ES', 'fr-FR', 'it-IT', 'ja-JP', 'pt-BR', 'zh-CN'];

/** The system of the simulated phone. */
export function simulatedSystem({ simulation, person, camera, reports }: Services): SystemServices {
  const answer = (name: PhonePermission): PermissionAnswer => {
    if (person.hasGranted(name)) return 'granted';
    return person.refusalsOf(name) < PATIENCE[simulation.kind] ? 'denied' : 'blocked';
  };
  const answers = (names: readonly PhonePermission[]): PermissionAnswers =>
    Object.fromEntries(names.map((name) => [name, answer(name)]));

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
    isAsking: () => false,
    installedApps: async () => (simulation.kind === 'android' ? [...INSTALLED_APPS] : []),
    textToSpeech: {
      voices: async () => VOICES.map((language) => ({ language, id: `voice ${language}` })),
      speak: (text, { language }) => reports.speak(text, language),
      stop: () => simulation.around.voice.stop(),
    },
    isOnline: () => simulation.around.cloud.isReachable(),
    onCodeShown: (handler) => {
      camera.add(handler);
      return { remove: () => camera.delete(handler) };
    },
  };
}
