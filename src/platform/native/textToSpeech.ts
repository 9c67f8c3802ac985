/*
 * Adapts Expo's speech functions to the app's interface.
 */
import { getAvailableVoicesAsync, speak, stop } from 'expo-speech';
import type { TextToSpeech } from './SystemServices';

export const textToSpeech: TextToSpeech = {
  getVoices: async () =>
    (await getAvailableVoicesAsync()).map(({ language, identifier }) => ({ language, id: identifier })),
  speak,
  // Doesn't wait until the speech has stopped.
  stop: () => void stop(),
};
