import { StringsWithParams } from '../../i18n/lookup';
import { LanguageRegisters, type TranslationKey } from '../../i18n/registers';
import { phone } from '../../platform/phone';
import { speech } from '../../platform/speech';
import type { WorkoutModel } from './WorkoutModel';

/** Delay so that the phone's own messages and sounds come first. */
const SPEECH_DELAY_MS = 300;

const countdownKeys: readonly TranslationKey[] = ['one', 'two', 'three'];

/** Announces the events of a workout by voice, if the user has turned this on. */
export class VoiceAnnouncements {
  /** The last kilometre that was announced. */
  private announcedKm = 0;

  constructor(private readonly workoutModel: WorkoutModel) {}

  announceCountdown(count: number, isFirst = false): void {
    const key = countdownKeys[count - 1];
    if (!key) return;
    if (phone.os === 'android') this.speakAfterDelay(this.getSpokenText(key));
    else if (isFirst) this.speak(String(count));
    else this.speakAfterDelay(String(count));
  }

  announceStart(): void {
    this.speakAfterDelay(`${this.getSpokenText('start')} ${this.workoutModel.params.selectSport.title}`);
  }

  announcePause(): void {
    this.speakAfterDelay(this.getSpokenText('sportPause'));
  }

  announceResume(): void {
    this.speakAfterDelay(this.getSpokenText('sportRecovery'));
  }

  announceEnd(): void {
    this.speak(this.getSpokenText('sportStop'));
  }

  /**
   * Announces each full kilometre once. The distance may jump back a little when it switches between phone and watch.
   */
  announceDistance(distanceKm: number): void {
    const kilometres = Math.floor(distanceKm);
    if (kilometres <= this.announcedKm) return;
    this.announcedKm = kilometres;
    this.speakAfterDelay(this.getSpokenText('KmExerciseNote', kilometres));
  }

  private speakAfterDelay(text: string): void {
    this.workoutModel.runAfter(SPEECH_DELAY_MS, () => this.speak(text));
  }

  private speak(text: string): void {
    if (this.workoutModel.params.voiceBroadcast) speech.speak(text);
  }

  /** Returns the text in the app's language, or in English if the phone has no voice for that language. */
  private getSpokenText(key: TranslationKey, value?: number): string {
    const hasMatchingVoice = phone.os === 'ios' || this.workoutModel.params.findVoice;
    if (hasMatchingVoice) return StringsWithParams(key, { s: value });
    return LanguageRegisters.default[key].replace('%{s}', String(value));
  }
}
