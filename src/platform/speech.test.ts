/*
 * Tests the choice of a voice and the interruption of a running text, with the speech engine
 * replaced by mocks. The chosen voice is kept inside the speech module, so the first test selects
 * one and then speaks to see which ID reaches the engine. The second test records the calls in
 * order, because Android and iOS take different paths.
 */
import { setLanguage } from '../i18n/testing/setLanguage';
import { Iot } from './native/Iot';
import { phone } from './phone';
import { speech } from './speech';
import { systemServices } from './systemServices';

// The last two columns are the expected voice and whether it can read the app's texts. For Catalan
// and Chinese, the country has to come from "zh-TW": with "ES" from the first locale, no voice
// would match.
it.each([
  ['a Dutch phone, because the texts are English', 'nl', ['nl-NL'], ['en-GB', 'nl-NL'], 'en-GB', true],
  ['a German phone', 'de', ['de-DE'], ['de-DE', 'en-GB'], 'de-DE', true],
  ['a German phone without a German voice', 'de', ['de-DE'], ['en-GB', 'nl-NL'], 'en-GB', false],
  ['a phone from Taiwan', 'zh-HK', ['zh-TW'], ['zh-TW', 'yue-HK', 'zh-CN'], 'zh-TW', true],
  ['a phone from Hong Kong', 'zh-HK', ['zh-HK'], ['yue-HK', 'zh-TW', 'zh-CN'], 'yue-HK', true],
  ['a phone in Catalan and Chinese', 'zh-HK', ['ca-ES', 'zh-TW'], ['zh-CN', 'zh-TW', 'ca-ES'], 'zh-TW', true],
  ['a phone in Simplified Chinese', 'zh-CN', ['zh-Hans-HK'], ['zh-CN', 'yue-HK'], 'zh-CN', true],
])('selects a voice on %s', async (_, languageId, languageTags, voices, expectedVoice, isMatching) => {
  if (languageId !== 'nl') setLanguage(languageId);
  const locales = languageTags.map((languageTag) => {
    const parts = languageTag.split('-');
    // The country is the last part, so "zh-Hans-HK" gives "HK" and not the script "Hans".
    return { languageTag, languageCode: parts[0] ?? '', countryCode: parts.at(-1) ?? '' };
  });
  jest.replaceProperty(phone, 'locales', locales);
  const { textToSpeech } = systemServices;
  jest
    .spyOn(textToSpeech, 'getVoices')
    .mockResolvedValue(voices.map((language) => ({ language, id: `voice ${language}` })));
  jest.spyOn(textToSpeech, 'stop').mockReturnValue();
  const speak = jest.spyOn(textToSpeech, 'speak').mockReturnValue();

  expect(await speech.selectVoice(languageId)).toBe(isMatching);
  speech.speak('1');
  const expectedOptions = { voice: `voice ${expectedVoice}`, rate: 1.5 };
  expect(speak).toHaveBeenCalledWith('1', expect.objectContaining(expectedOptions));
});

// Android needs a stop before each text, even the first. On iOS, no separate stop is expected.
it.each([
  ['android', ['stop', 'speak: 1', 'stop', 'speak: 2']],
  ['ios', ['startSpeak: 1', 'startSpeak: 2']],
] as const)('reads a new text instead of the rest of the previous one: %s', (os, expectedCalls) => {
  jest.replaceProperty(phone, 'os', os);
  const { textToSpeech } = systemServices;
  const calls: string[] = [];
  jest.spyOn(textToSpeech, 'stop').mockImplementation(() => void calls.push('stop'));
  jest.spyOn(textToSpeech, 'speak').mockImplementation((text) => void calls.push(`speak: ${text}`));
  jest
    .spyOn(Iot.devicesManager, 'startSpeak')
    .mockImplementation(async (text) => void calls.push(`startSpeak: ${text}`));
  // Nothing is awaited here, because the mocks add their entry before they return, even the async
  // one.
  for (const text of ['1', '2']) speech.speak(text);
  expect(calls).toEqual(expectedCalls);
});
