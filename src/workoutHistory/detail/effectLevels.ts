import type { TranslationKey } from '../../i18n/registers';

const effectLevelKeys = {
  aerobic: ['relaxed', 'aerobic_2', 'aerobic_3', 'aerobic_4', 'ultimate'],
  anaerobic: ['anaerobic_1', 'anaerobic_2', 'anaerobic_3', 'anaerobic_4', 'ultimate'],
} as const satisfies Record<string, readonly TranslationKey[]>;

/** Returns the text for the level of a training effect. The value must be at least 1. */
export function getEffectLevelKey(type: keyof typeof effectLevelKeys, value: number): TranslationKey {
  const level = Math.min(Math.floor(value), effectLevelKeys[type].length);
  return effectLevelKeys[type][level - 1] ?? effectLevelKeys[type][0];
}
