/*
 * Implements the app's system services on top of the simulation. Permission answers come from the
 * simulated user, speech goes through the workout output, and network state comes from polling the
 * cloud. Both subscriptions return an object whose `remove` ends them.
 */
import type {
  PermissionStatus,
  PermissionStatuses,
  PhonePermission,
  SystemServices,
} from '../../src/platform/native/SystemServices';
import { INSTALLED_APPS } from './installedApps';
import type { Services } from './services';

/** After this many denials, the system no longer shows a permission prompt. */
const REFUSALS_UNTIL_BLOCKED = { ios: 1, android: 2 } as const;

const NETWORK_CHECK_INTERVAL_MS = 1000;

/** Languages with an installed voice. */
const VOICE_LANGUAGES = ['de-DE', 'en-GB', 'en-US', 'es-ES', 'fr-FR', 'it-IT', 'ja-JP', 'pt-BR', 'zh-CN'];

/** Creates the system services of the simulated phone. */
export function createSystemServices({
  simulation,
  user,
  qrCodeListeners,
  workoutOutput,
}: Services): SystemServices {
  const { clock, cloud } = simulation.environment;
  // A permission that isn't granted is "denied" while the system could still ask, and "blocked"
  // afterwards. After one refusal, Android (limit 2) gives "denied", but iOS (limit 1) gives
  // "blocked".
  const getPermissionStatus = (name: PhonePermission): PermissionStatus => {
    if (user.hasPermission(name)) return 'granted';
    return user.countRefusals(name) < REFUSALS_UNTIL_BLOCKED[simulation.os] ? 'denied' : 'blocked';
  };
  const getPermissionStatuses = (names: readonly PhonePermission[]): PermissionStatuses =>
    Object.fromEntries(names.map((name) => [name, getPermissionStatus(name)]));

  return {
    checkPermissions: async (names) => {
      // The user's permissions are read only after the simulation is ready.
      await simulation.whenReady;
      return getPermissionStatuses(names);
    },
    requestPermissions: async (names) => {
      await simulation.whenReady;
      // The answer must be recorded before the statuses are read, or the result would show the
      // state before the request.
      user.answerPermissionRequest(names);
      return getPermissionStatuses(names);
    },
    isPermissionPromptOpen: () => false,
    getInstalledApps: async () => (simulation.os === 'android' ? [...INSTALLED_APPS] : []),
    textToSpeech: {
      getVoices: async () => VOICE_LANGUAGES.map((language) => ({ language, id: `voice ${language}` })),
      speak: (text, { language }) => workoutOutput.speak(text, language),
      stop: () => simulation.environment.speech.stop(),
    },
    isOnline: () => cloud.isReachable(),
    onBackOnline(handler) {
      // Starts as true, so a phone that is online at the first check doesn't trigger the handler.
      let wasOnline = true;
      const timer = clock.setInterval(async () => {
        const isOnline = await cloud.isReachable();
        // Only a change from offline to online counts: the results false, true, true call the
        // handler once.
        if (isOnline && !wasOnline) handler();
        wasOnline = isOnline;
      }, NETWORK_CHECK_INTERVAL_MS);
      return { remove: () => clock.clearInterval(timer) };
    },
    onSimulatedQrCode: (handler) => {
      qrCodeListeners.add(handler);
      return { remove: () => qrCodeListeners.delete(handler) };
    },
  };
}
