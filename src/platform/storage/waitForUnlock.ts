import { waitForForeground } from '../waitForForeground';
import { loadRecordCipher } from './loadRecordCipher';

/**
 * Call this if the app starts in the background. iOS may do that before the user has unlocked the phone for the first
 * time since its restart. The app can't read anything that it has stored then, and would show the login screen. So this
 * waits until the user opens the app.
 */
export async function waitForUnlock(): Promise<void> {
  await loadRecordCipher().catch(waitForForeground);
}
