import { runIgnoringErrors } from '../../platform/native/createManager';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { type PhonePermission, systemServices } from '../../platform/systemServices';

const requiredPermissions: readonly PhonePermission[] = ['READ_CALL_LOG', 'READ_CONTACTS'];

/**
 * Starts the service that reports calls to the watch, if the user has granted the permissions for it. Only Android
 * needs this service.
 */
export async function listenForCalls(): Promise<void> {
  if (phone.os !== 'android') return;
  const statuses = await systemServices.checkPermissions(requiredPermissions).catch(() => undefined);
  if (requiredPermissions.every((permission) => statuses?.[permission] === 'granted')) {
    runIgnoringErrors(() => Iot.appManager.startCallService());
  }
}
