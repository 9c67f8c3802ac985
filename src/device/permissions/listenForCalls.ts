import { runIgnoringErrors } from '../../platform/native/createManager';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { type PhonePermission, systemServices } from '../../platform/systemServices';

const requiredPermissions: readonly PhonePermission[] = ['READ_CALL_LOG', 'READ_CONTACTS'];

/** An Android phone tells the watch of calls only while the app listens for them, which the user has to allow. */
export async function listenForCalls(): Promise<void> {
  if (phone.os !== 'android') return;
  const statuses = await systemServices.checkPermissions(requiredPermissions).catch(() => undefined);
  if (requiredPermissions.every((permission) => statuses?.[permission] === 'granted')) {
    runIgnoringErrors(() => Iot.appManager.startCallService());
  }
}
