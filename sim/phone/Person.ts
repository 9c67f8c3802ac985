import type { Timer } from '../../src/platform/clock';
import type { PhonePermission } from '../../src/platform/native/SystemServices';
import { CommandFailure, Refusal } from './failures';
import type { Simulation } from './Simulation';

/** As long as somebody needs on a page of the system. */
const VISIT_TIME = 1500;

/** Who holds the phone: grants what the app asks for, unless the panel says otherwise. */
export class Person {
  /** Whether something else than the app fills the phone. */
  isElsewhere = false;
  private visit: { timer: Timer; end: () => void } | undefined;

  constructor(private readonly simulation: Simulation) {}

  get isWilling(): boolean {
    return this.simulation.phone.value.isWilling;
  }

  /** The app opens a page of the system: the person does there what it hopes for. Resolves when they are back. */
  visitPage(page: string, doAsHoped: () => void = () => undefined): Promise<void> {
    this.leaveApp(page, this.isWilling ? 'You do what the app asks for.' : 'You leave everything as it is.');
    return new Promise((back) => {
      const end = () => {
        if (this.isWilling) doAsHoped();
        back();
      };
      const timer = this.simulation.around.clock.setTimeout(() => this.openApp(), VISIT_TIME);
      this.visit = { timer, end };
    });
  }

  /** The app is in the background until the person opens it again. */
  leaveApp(page: string, text = 'Tap to open QIV Watch.'): void {
    this.endVisit();
    this.isElsewhere = true;
    this.simulation.around.showInsteadOfApp({ title: page, text }, () => this.openApp());
  }

  lock(): void {
    this.leaveApp('Locked', 'Tap to unlock the phone.');
    this.simulation.phone.change({ isLocked: true });
  }

  openApp(): void {
    if (!this.isElsewhere) return;
    this.endVisit();
    this.isElsewhere = false;
    this.simulation.phone.change({ isLocked: false });
    this.simulation.around.showInsteadOfApp(undefined, () => undefined);
  }

  hasGranted(permission: PhonePermission): boolean {
    return this.simulation.phone.value.permissions.includes(permission);
  }

  /** The system asks for permissions on the app's behalf. */
  answerRequest(wanted: readonly PhonePermission[]): void {
    const { phone } = this.simulation;
    const { permissions, refusals } = phone.value;
    if (this.isWilling) phone.change({ permissions: [...new Set([...permissions, ...wanted])] });
    else phone.change({ refusals: [...refusals, ...wanted] });
  }

  refusalsOf(permission: PhonePermission): number {
    return this.simulation.phone.value.refusals.filter((refused) => refused === permission).length;
  }

  demand(permission: string): void {
    if (!this.isWilling) throw new Refusal(CommandFailure.other, `No permission for ${permission}`);
  }

  private endVisit(): void {
    const { visit } = this;
    this.visit = undefined;
    if (!visit) return;
    this.simulation.around.clock.clearTimeout(visit.timer);
    visit.end();
  }
}
