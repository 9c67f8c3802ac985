import { loadMsgToggle, type MsgToggle } from '../../../device/msgToggle';

/** Which apps' notices the user wants on the watch; empty as long as there was no watch. */
export async function messageSwitches(): Promise<Partial<MsgToggle>> {
  return (await loadMsgToggle().catch(() => undefined)) ?? {};
}
