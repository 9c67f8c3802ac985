import type { Timer } from '../../src/platform/clock';
import type { PhonePermission } from '../../src/platform/native/SystemServices';
import { CommandFailureCode, OperationFailure } from './failures';
import type { Simulation } from './Simulation';

/** How long the user stays in the system settings. */
const SETTINGS_VISIT_MS = 1500;

/** Simulates the user of the phone, who accepts all requests of the app unless the panel says otherwise. */
export class PhoneUser {
  /** Whether the phone shows something other than the app. */
  isOutsideApp = false;
  private settingsVisit: { timer: Timer; finish: () => void } | undefined;

  constructor(private readonly simulation: Simulation) {}

  get acceptsRequests(): boolean {
    return this.simulation.phoneState.value.isWilling;
  }

  /**
   * Opens a page of the system settings, where the user makes the change that the app needs. Resolves when the user has
   * returned to the app.
   */
  visitSystemPage(title: string, changeSetting: () => void = () => undefined): Promise<void> {
    this.leaveApp(
      title,
      this.acceptsRequests ? 'You do what the app asks for.' : 'You leave everything as it is.',
    );
    return new Promise((resolve) => {
      const finish = () => {
        if (this.acceptsRequests) changeSetting();
        resolve();
      };
      const timer = this.simulation.environment.clock.setTimeout(() => this.openApp(), SETTINGS_VISIT_MS);
      this.settingsVisit = { timer, finish };
    });
  }

  /** Puts the app into the background until the user opens it again. */
  leaveApp(title: string, text = 'Tap to open QIV Watch.'): void {
    this.endSettingsVisit();
    this.isOutsideApp = true;
    this.simulation.environment.showSystemPage({ title, text }, () => this.openApp());
  }

  lockPhone(): void {
    this.leaveApp('Locked', 'Tap to unlock the phone.');
    this.simulation.phoneState.update({ isLocked: true });
  }

  openApp(): void {
    if (!this.isOutsideApp) return;
    this.endSettingsVisit();
    this.isOutsideApp = false;
    this.simulation.phoneState.update({ isLocked: false });
    this.simulation.environment.showSystemPage(undefined, () => undefined);
  }

  hasPermission(permission: PhonePermission): boolean {
    return this.simulation.phoneState.value.permissions.includes(permission);
  }

  /** Answers a permission prompt of the system. */
  answerPermissionRequest(requested: readonly PhonePermission[]): void {
    const { phoneState } = this.simulation;
    const { permissions, refusals } = phoneState.value;
    if (this.acceptsRequests)
      phoneState.update({ permissions: [...new Set([...permissions, ...requested])] });
    else phoneState.update({ refusals: [...refusals, ...requested] });
  }

  countRefusals(permission: PhonePermission): number {
    return this.simulation.phoneState.value.refusals.filter((refused) => refused === permission).length;
  }

  requirePermission(permission: string): void {
    if (!this.acceptsRequests)
      throw new OperationFailure(CommandFailureCode.other, `No permission for ${permission}`);
  }

  private endSettingsVisit(): void {
    const { settingsVisit } = this;
    this.settingsVisit = undefined;
    if (!settingsVisit) return;
    this.simulation.environment.clock.clearTimeout(settingsVisit.timer);
    settingsVisit.finish();
  }
}
