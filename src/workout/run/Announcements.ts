import { StringsWithParams } from '../../i18n/lookup';
import { LanguageRegisters, type TranslationKey } from '../../i18n/registers';
import { phone } from '../../platform/phone';
import { speech } from '../../platform/speech';
import type { ExerciseCore } from './ExerciseCore';

/** Lets a toast or a tone of the phone go first. */
const PAUSE_MS = 300;

const numbers: readonly TranslationKey[] = ['one', 'two', 'three'];

/** What the user hears of the workout, if he wants to. */
export class Announcements {
  /** Whole kilometres that were told last. */
  private toldKm = 0;

  constructor(private readonly exercise: ExerciseCore) {}

  countDown(count: number, isFirst = false): void {
    const key = numbers[count - 1];
    if (!key) return;
    if (phone.kind === 'android') this.speakSoon(this.text(key));
    else if (isFirst) this.speak(String(count));
    else this.speakSoon(String(count));
  }

  start(): void {
    this.speakSoon(`${this.text('start')} ${this.exercise.params.selectSport.title}`);
  }

  pause(): void {
    this.speakSoon(this.text('sportPause'));
  }

  resume(): void {
    this.speakSoon(this.text('sportRecovery'));
  }

  end(): void {
    this.speak(this.text('sportStop'));
  }

  /** Tells each whole kilometre once it lies behind, though the phone and the watch may not agree about it. */
  distance(distanceKm: number): void {
    const kilometres = Math.floor(distanceKm);
    if (kilometres <= this.toldKm) return;
    this.toldKm = kilometres;
    this.speakSoon(this.text('KmExerciseNote', kilometres));
  }

  private speakSoon(text: string): void {
    this.exercise.runAfter(PAUSE_MS, () => this.speak(text));
  }

  private speak(text: string): void {
    if (this.exercise.params.voiceBroadcast) speech.speak(text);
  }

  /** English, where no voice speaks the app's language. */
  private text(key: TranslationKey, value?: number): string {
    const isOwnLanguage = phone.kind === 'ios' || this.exercise.params.findVoice;
    if (isOwnLanguage) return StringsWithParams(key, { s: value });
    return LanguageRegisters.default[key].replace('%{s}', String(value));
  }
}
