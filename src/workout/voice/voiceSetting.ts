import { recordStore } from '../../platform/storage/RecordStore';

const getStorageKey = (userId: number) => `VOICEBROADCAST${userId}`;

/** Whether the user wants to hear how a workout goes. */
export function loadIsVoiceEnabled(userId: number): Promise<boolean> {
  return recordStore.load<boolean>(getStorageKey(userId)).catch(() => false);
}

export function saveIsVoiceEnabled(userId: number, isEnabled: boolean): Promise<void> {
  return recordStore.save(getStorageKey(userId), isEnabled);
}
