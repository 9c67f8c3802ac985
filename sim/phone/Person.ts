import type { PhonePermission } from '../../src/platform/native/SystemServices';
import type { Kept } from '../watch/Kept';
import { CommandFailure, Refusal } from './failures';
import type { PhoneState } from './state';

/** Who holds the phone: grants what the app asks for, unless the panel says otherwise. */
export class Person {
  /** The page of the system settings that the app opened last. */
  lastPage = '';

  constructor(private readonly phone: Kept<PhoneState>) {}

  get isWilling(): boolean {
    return this.phone.value.isWilling;
  }

  /** The app opens a page of the system, where the person does what the app hopes for. */
  visitPage(page: string, hopes: Partial<PhoneState> = {}): void {
    this.lastPage = page;
    if (this.isWilling) this.phone.change(hopes);
  }

  hasGranted(permission: PhonePermission): boolean {
    return this.phone.value.permissions.includes(permission);
  }

  /** The system asks for permissions on the app's behalf. */
  answerRequest(wanted: readonly PhonePermission[]): void {
    const { permissions, refusals } = this.phone.value;
    if (this.isWilling) this.phone.change({ permissions: [...new Set([...permissions, ...wanted])] });
    else this.phone.change({ refusals: [...refusals, ...wanted] });
  }

  refusalsOf(permission: PhonePermission): number {
    return this.phone.value.refusals.filter((refused) => refused === permission).length;
  }

  demand(permission: string): void {
    if (!this.isWilling) throw new Refusal(CommandFailure.other, `No permission for ${permission}`);
  }
}
