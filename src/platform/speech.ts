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

/** Reads texts aloud. A new text interrupts the previous one. All texts are also logged. */
export const speech = {
  /** Selects a voice for the language. If there is none, selects an English one and returns false. */
  async selectVoice(languageId: string): Promise<boolean> {
    if (phone.os === 'ios') return true;
    const voices = await systemServices.textToSpeech.getVoices().catch(() => []);
    const matchingVoices = voices.filter(({ language }) => {
      const languageCode = language.replace(/^[a-z]+/, normalizeLanguageCode);
      return languageCode.includes(languageId) || languageId.includes(languageCode);
    });
    const englishVoices = voices.filter(({ language }) => language.includes(ENGLISH));
    selectedVoice =
      matchingVoices.at(-1) ?? englishVoices.at(-1) ?? (voices.length > 0 ? { language: 'en-US' } : {});
    log(`${voices.length} voices, selected: ${selectedVoice.id}`);
    return matchingVoices.length > 0;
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
