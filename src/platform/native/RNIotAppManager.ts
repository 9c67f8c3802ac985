import type { PhoneAuthorizationOperations, PhoneCipherOperations, PhoneFileOperations } from './phoneFiles';
import type {
  PhoneIdentityOperations,
  PhoneListenerOperations,
  PhonePermissionOperations,
  PhoneWorkoutOperations,
} from './phoneServices';
import type { SparePhoneOperations } from './spareOperations';

/** The phone. */
export interface RNIotAppManager
  extends PhoneIdentityOperations,
    PhonePermissionOperations,
    PhoneWorkoutOperations,
    PhoneListenerOperations,
    PhoneFileOperations,
    PhoneCipherOperations,
    PhoneAuthorizationOperations,
    SparePhoneOperations {
  /** Appends one line to the app's log file. */
  reactLog(tag: string, message: string): void;
  /** The folder of that file, for a module that has one of its own. */
  getLogFolder?(): Promise<string>;
}
