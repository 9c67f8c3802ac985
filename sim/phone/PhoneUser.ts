import type { Timer } from '../../src/platform/clock';
import type { PhonePermission } from '../../src/platform/native/SystemServices';
import { CommandFailureCode, OperationFailure } from './failures';
import type { Simulation } from './Simulation';

/** How long the user stays in the system settings. */
const SETTINGS_VISIT_DURATION_MS = 1500;

/** Simulates the user of the phone, who accepts all requests of the app unless the panel says otherwise. */
export class PhoneUser {
  /** Whether the phone shows something other than the app. */
  isAppInBackground = false;
  private settingsVisit: { timer: Timer; finish: () => void } | undefined;

  constructor(private readonly simulation: Simulation) {}

  get acceptsRequests(): boolean {
    return this.simulation.phoneState.value.isWilling;
  }

  /**
   * Opens a page of the system settings, where the user makes the change that the app needs. Resolves when the user has
   * returned to the app.
   */
  visitSystemSettings(title: string, changeSetting: () => void = () => undefined): Promise<void> {
    this.leaveApp(
      title,
      this.acceptsRequests ? 'You do what the app asks for.' : 'You leave everything as it is.',
    );
    return new Promise((resolve) => {
      const finish = () => {
        if (this.acceptsRequests) changeSetting();
        resolve();
      };
      const timer = this.simulation.environment.clock.setTimeout(
        () => this.openApp(),
        SETTINGS_VISIT_DURATION_MS,
      );
      this.settingsVisit = { timer, finish };
    });
  }

  /** Puts the app into the background until the user opens it again. */
  leaveApp(title: string, text = 'Tap to open QIV Watch.'): void {
    this.endSettingsVisit();
    this.isAppInBackground = true;
    this.simulation.environment.showSystemScreen({ title, text }, () => this.openApp());
  }

  lockPhone(): void {
    this.leaveApp('Locked', 'Tap to unlock the phone.');
    this.simulation.phoneState.update({ isLocked: true });
  }

  openApp(): void {
    if (!this.isAppInBackground) return;
    this.endSettingsVisit();
    this.isAppInBackground = false;
    this.simulation.phoneState.update({ isLocked: false });
    this.simulation.environment.showSystemScreen(undefined, () => undefined);
  }

  hasPermission(permission: PhonePermission): boolean {
    return this.simulation.phoneState.value.permissions.includes(permission);
  }

  /** Answers a permission prompt of the system. */
  answerPermissionRequest(requestedPermissions: readonly PhonePermission[]): void {
    const { phoneState } = this.simulation;
    const { permissions, refusals } = phoneState.value;
    if (this.acceptsRequests)
      phoneState.update({ permissions: [...new Set([...permissions, ...requestedPermissions])] });
    else phoneState.update({ refusals: [...refusals, ...requestedPermissions] });
  }

  countRefusals(permission: PhonePermission): number {
    return this.simulation.phoneState.value.refusals.filter((refused) => refused === permission).length;
  }

  requireConsent(resource: string): void {
    if (!this.acceptsRequests)
      throw new OperationFailure(CommandFailureCode.other, `No permission for ${resource}`);
  }

  private endSettingsVisit(): void {
    const { settingsVisit } = this;
    this.settingsVisit = undefined;
    if (!settingsVisit) return;
    this.simulation.environment.clock.clearTimeout(settingsVisit.timer);
    settingsVisit.finish();
  }
}
