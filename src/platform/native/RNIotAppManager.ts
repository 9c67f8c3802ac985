import type { PhoneAuthorizationOperations, PhoneCipherOperations, PhoneFileOperations } from './phoneFiles';
import type {
  PhoneIdentityOperations,
  PhoneListenerOperations,
  PhonePermissionOperations,
  PhoneWorkoutOperations,
} from './phoneServices';
import type { UnusedPhoneOperations } from './unusedOperations';

/** Operations on the phone. */
export interface RNIotAppManager
  extends PhoneIdentityOperations,
    PhonePermissionOperations,
    PhoneWorkoutOperations,
    PhoneListenerOperations,
    PhoneFileOperations,
    PhoneCipherOperations,
    PhoneAuthorizationOperations,
    UnusedPhoneOperations {
  /** Appends a line to the app's log file. */
  reactLog(tag: string, message: string): void;
  /** Returns the folder of the log file. Only needed if the module doesn't use the default folder. */
  getLogFolder?(): Promise<string>;
}
