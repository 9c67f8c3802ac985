import { getTranslationTable } from '../i18n/lookup';
import { getAppLocale } from './appLocale';
import { ConsoleLog } from './ConsoleLog';
import { normalizeLanguageCode } from './languageCodes';
import { Iot } from './native/Iot';
import type { SystemVoice } from './native/SystemServices';
import { phone } from './phone';
import { systemServices } from './systemServices';

const SPEECH_RATE = 1.5;
const ENGLISH = 'en';

let selectedVoice: Partial<SystemVoice> = {};

const log = (message: string) => ConsoleLog._onConsoleLog('Speech', message);

/** Returns the languages of voices that can read the app's texts. The best one comes first. */
function getVoiceLanguages(languageId: string): string[] {
  if (!getTranslationTable(languageId)) return [ENGLISH];
  const country = getAppLocale()?.countryCode;
  if (languageId !== 'zh-HK' || !country) return [languageId];
  // Traditional Chinese is read in Mandarin or Cantonese ("yue"), depending on the country.
  return [`zh-${country}`, `yue-${country}`, languageId];
}

/** Reads texts aloud. A new text interrupts the previous one. All texts are also logged. */
export const speech = {
  /** Selects a voice for the texts in this language. If there is none, selects an English one and returns false. */
  async selectVoice(languageId: string): Promise<boolean> {
    if (phone.os === 'ios') return true;
    const voices = await systemServices.textToSpeech.getVoices().catch(() => []);
    const findVoice = (voiceLanguage: string) => {
      const matchingVoices = voices.filter(({ language }) => {
        const languageCode = language.replace(/^[a-z]+/, normalizeLanguageCode);
        return languageCode.includes(voiceLanguage) || voiceLanguage.includes(languageCode);
      });
      return matchingVoices.at(-1);
    };
    const matchingVoice = getVoiceLanguages(languageId).map(findVoice).find(Boolean);
    selectedVoice = matchingVoice ?? findVoice(ENGLISH) ?? (voices.length > 0 ? { language: 'en-US' } : {});
    log(`${voices.length} voices, selected: ${selectedVoice.id}`);
    return matchingVoice !== undefined;
  },

  speak(text: string): void {
    log(text);
    if (phone.os === 'ios') {
      Iot.devicesManager.startSpeak(text).catch(() => {});
      return;
    }
    systemServices.textToSpeech.stop();
    systemServices.textToSpeech.speak(text, {
      language: selectedVoice.language,
      voice: selectedVoice.id,
      rate: SPEECH_RATE,
    });
  },
};
