import { recordStore } from '../../platform/storage/RecordStore';

const keyOf = (userId: number) => `VOICEBROADCAST${userId}`;

/** Whether the user wants to hear how a workout goes. */
export function readVoiceSwitch(userId: number): Promise<boolean> {
  return recordStore.load<boolean>(keyOf(userId)).catch(() => false);
}

export function saveVoiceSwitch(userId: number, isOn: boolean): Promise<void> {
  return recordStore.save(keyOf(userId), isOn);
}
