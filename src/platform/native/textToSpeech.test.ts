/*
 * Checks that a voice is reduced to its language and ID, with Expo's `identifier` renamed to `id`
 * and the name left out.
 */
import { getAvailableVoicesAsync, type Voice } from 'expo-speech';
import { textToSpeech } from './textToSpeech';

jest.mock('expo-speech');

it("returns the language and the ID of each of the phone's voices", async () => {
  const voice = { identifier: 'de-de-x-nfh', name: 'Anna', language: 'de-DE' } as Voice;
  jest.mocked(getAvailableVoicesAsync).mockResolvedValue([voice]);
  expect(await textToSpeech.getVoices()).toEqual([{ language: 'de-DE', id: 'de-de-x-nfh' }]);
});
