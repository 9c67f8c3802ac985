import type { ThemeImageKey } from '../../app/theme/imageTheme';
import type { TranslationKey } from '../../i18n/registers';

interface SelectableSport {
  readonly titleKey: TranslationKey;
  /** The watch's code for the sport, as two decimal digits. */
  readonly key: string;
  /** Icons for the selected and the normal state. */
  readonly iconKeys: readonly [ThemeImageKey, ThemeImageKey];
}

/** The sports that can be recorded with the phone, in the order of the start tab. */
export const SELECTABLE_SPORTS: readonly SelectableSport[] = [
  { titleKey: 'outdoor_walking', key: '01', iconKeys: ['iconExerOutDoorWalk', 'iconExerOutDoorWalkBlack'] },
  { titleKey: 'outdoor_running', key: '02', iconKeys: ['iconExerOutDoorRun', 'iconExerOutDoorRunBlack'] },
  { titleKey: 'mountaineering', key: '04', iconKeys: ['iconExerOutDoorClimb', 'iconExerOutDoorClimbBlack'] },
  { titleKey: 'outdoor_cycling', key: '05', iconKeys: ['iconExerOutdoorCycle', 'iconExerOutdoorCycleBlack'] },
  { titleKey: 'hiking', key: '26', iconKeys: ['iconExerOnFoot', 'iconExerOnFootBlack'] },
];
