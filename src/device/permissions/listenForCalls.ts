import { runIgnoringErrors } from '../../platform/native/createManager';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { type PhonePermission, systemServices } from '../../platform/systemServices';

const needed: readonly PhonePermission[] = ['READ_CALL_LOG', 'READ_CONTACTS'];

/** An Android phone tells the watch of calls only while the app listens for them, which the user has to allow. */
export async function listenForCalls(): Promise<void> {
  if (phone.kind !== 'android') return;
  const answers = await systemServices.checkPermissions(needed).catch(() => undefined);
  if (needed.every((name) => answers?.[name] === 'granted')) {
    runIgnoringErrors(() => Iot.appManager.startCallService());
  }
}
