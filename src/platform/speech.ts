import { ConsoleLog } from './ConsoleLog';
import { modernCode } from './locales';
import { Iot } from './native/Iot';
import type { SystemVoice } from './native/SystemServices';
import { phone } from './phone';
import { systemServices } from './systemServices';

const RATE = 1.5;
const ENGLISH = 'en';

let voice: Partial<SystemVoice> = {};

const log = (message: string) => ConsoleLog._onConsoleLog('Speech', message);

/** The phone's voice. The newest text silences the one before; all of them can be read in the log. */
export const speech = {
  /** Chooses the voice for a language. Whether there is one: without it, English is the best that can be heard. */
  async prepare(languageId: string): Promise<boolean> {
    if (phone.kind === 'ios') return true;
    const voices = await systemServices.textToSpeech.voices().catch(() => []);
    const own = voices.filter(({ language }) => {
      const name = language.replace(/^[a-z]+/, modernCode);
      return name.includes(languageId) || languageId.includes(name);
    });
    const english = voices.filter(({ language }) => language.includes(ENGLISH));
    voice = own.at(-1) ?? english.at(-1) ?? (voices.length > 0 ? { language: 'en-US' } : {});
    log(`${voices.length} voices, chosen: ${voice.id}`);
    return own.length > 0;
  },

  speak(text: string): void {
    log(text);
    if (phone.kind === 'ios') {
      Iot.devicesManager.startSpeak(text).catch(() => {});
      return;
    }
    systemServices.textToSpeech.stop();
    systemServices.textToSpeech.speak(text, { language: voice.language, voice: voice.id, rate: RATE });
  },
};
