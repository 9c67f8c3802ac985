import { recordStore } from '../../platform/storage/RecordStore';

const getStorageKey = (userId: number) => `VOICEBROADCAST${userId}`;

/** Returns whether the user has turned on voice announcements. They are off by default. */
export function loadVoiceSetting(userId: number): Promise<boolean> {
  return recordStore.load<boolean>(getStorageKey(userId)).catch(() => false);
}

export function saveVoiceSetting(userId: number, isEnabled: boolean): Promise<void> {
  return recordStore.save(getStorageKey(userId), isEnabled);
}
