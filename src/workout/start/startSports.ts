import type { ThemeImageKey } from '../../app/theme/imageTheme';
import type { TranslationKey } from '../../i18n/registers';

interface StartSport {
  readonly title: TranslationKey;
  /** The watch's code for the sport, as two decimal digits. */
  readonly key: string;
  /** Icons for the selected and the normal state. */
  readonly icons: readonly [ThemeImageKey, ThemeImageKey];
}

/** The sports that can be recorded with the phone, in the order of the start tab. */
export const START_SPORTS: readonly StartSport[] = [
  { title: 'outdoor_walking', key: '01', icons: ['iconExerOutDoorWalk', 'iconExerOutDoorWalkBlack'] },
  { title: 'outdoor_running', key: '02', icons: ['iconExerOutDoorRun', 'iconExerOutDoorRunBlack'] },
  { title: 'mountaineering', key: '04', icons: ['iconExerOutDoorClimb', 'iconExerOutDoorClimbBlack'] },
  { title: 'outdoor_cycling', key: '05', icons: ['iconExerOutdoorCycle', 'iconExerOutdoorCycleBlack'] },
  { title: 'hiking', key: '26', icons: ['iconExerOnFoot', 'iconExerOnFootBlack'] },
];
