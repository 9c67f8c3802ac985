/*
 * Answers the app's questions to the system from the state of the simulation: permissions,
 * installed apps, voices, the network and QR codes. Permission calls wait until the simulation is
 * ready, and a request is first decided by `person` and then read back in the same way as a check.
 */
import type {
  PermissionStatus,
  PermissionStatuses,
  PhonePermission,
  SystemServices,
} from '../../src/platform/native/SystemServices';
import { INSTALLED_APPS } from './apps';
import type { Services } from './services';

/** After so many refusals the system asks no more. */
const PATIENCE = { ios: 1, android: 2 } as const;

/** How often the phone looks whether there is a network. */
const LOOK_MS = 1000;

/** The languages that somebody has installed a voice for. */
const VOICES = ['de-DE', 'en-GB', 'en-US', 'es-ES', 'fr-FR', 'it-IT', 'ja-JP', 'pt-BR', 'zh-CN'];

/** The system of the simulated phone. */
export function simulatedSystem({ simulation, person, camera, reports }: Services): SystemServices {
  const { clock, cloud } = simulation.around;
  const answer = (name: PhonePermission): PermissionStatus => {
    if (person.hasGranted(name)) return 'granted';
    // Without any refusal the answer is "denied" as well, so the app may ask. On Android one
    // refusal still gives "denied" and the second "blocked"; on iOS the first one blocks.
    return person.refusalsOf(name) < PATIENCE[simulation.kind] ? 'denied' : 'blocked';
  };
  const answers = (names: readonly PhonePermission[]): PermissionStatuses =>
    Object.fromEntries(names.map((name) => [name, answer(name)]));

  return {
    checkPermissions: async (names) => {
      await simulation.isReady;
      return answers(names);
    },
    requestPermissions: async (names) => {
      await simulation.isReady;
      person.answerRequest(names);
      // Computed after the request, so that it includes the decisions just made.
      return answers(names);
    },
    isPermissionPromptOpen: () => false,
    installedApps: async () => (simulation.kind === 'android' ? [...INSTALLED_APPS] : []),
    textToSpeech: {
      voices: async () => VOICES.map((language) => ({ language, id: `voice ${language}` })),
      speak: (text, { language }) => reports.speak(text, language),
      stop: () => simulation.around.voice.stop(),
    },
    isOnline: () => cloud.isReachable(),
    onBackOnline(handler) {
      // Starts as true, so the handler runs only after a check has found the network gone. The
      // checks false, false, true call it once, at the third.
      let wasOnline = true;
      const timer = clock.setInterval(async () => {
        const isOnline = await cloud.isReachable();
        if (isOnline && !wasOnline) handler();
        wasOnline = isOnline;
      }, LOOK_MS);
      return { remove: () => clock.clearInterval(timer) };
    },
    onSimulatedQrCode: (handler) => {
      camera.add(handler);
      return { remove: () => camera.delete(handler) };
    },
  };
}
