import type { UncalledOperation } from './conventions';
import type { PhoneAuthorisationOperations, PhoneCipherOperations, PhoneFileOperations } from './phoneFiles';
import type {
  PhoneIdentityOperations,
  PhoneListenerOperations,
  PhonePermissionOperations,
  PhoneWorkoutOperations,
} from './phoneServices';

export const uncalledAppOperations = [
  'updateExeciseDatas',
  'initGoogleFit',
  'getPhoneIs12Hour',
  'setBar',
  'stopGetMusic',
  'openMqttRequest',
  'isMqttRequest',
  'hasPermission',
  'requestPermission',
  'saveStravaCode',
] as const;

/** The phone. */
export interface RNIotAppManager
  extends PhoneIdentityOperations,
    PhonePermissionOperations,
    PhoneWorkoutOperations,
    PhoneListenerOperations,
    PhoneFileOperations,
    PhoneCipherOperations,
    PhoneAuthorisationOperations,
    Record<(typeof uncalledAppOperations)[number], UncalledOperation> {
  /** Appends one line to the app's log file. */
  reactLog(tag: string, message: string): void;
}
