/*
 * Decides whether a message or call gets to the watch by running through conditions in a fixed
 * order and returning the first one that fails as readable text. Both functions only read state:
 * the phone's permissions and lock, and the settings stored on the watch. The platform decides
 * which phone conditions count, while the watch's own settings are checked on both platforms. When
 * several conditions fail, only the earliest is reported, so reordering the checks changes the
 * text that people and tests see.
 */
import { NoticeNames, WatchSettings } from '../../src/device/enumerations';
import type { PhonePermission } from '../../src/platform/native/SystemServices';
import type { SimulatedWatch } from '../watch/SimulatedWatch';
import { CALL_REMINDER_KEY } from '../watch/settings';
import { isForwardingEnabled, type NoticeSource, parseMessageSwitches } from './noticeSources';
import { getPairedState } from './pairing';
import type { Simulation } from './Simulation';

const SMS_PERMISSIONS: readonly PhonePermission[] = ['READ_SMS', 'RECEIVE_SMS'];
const CALL_PERMISSIONS: readonly PhonePermission[] = ['READ_PHONE_STATE', 'READ_CALL_LOG'];

/** Returns why a message isn't forwarded, or undefined if the watch shows it. */
export function findMessageBlocker(
  simulation: Simulation,
  watch: SimulatedWatch | undefined,
  source: NoticeSource,
): string | undefined {
  const { os, phoneState } = simulation;
  if (!watch) return 'no watch is connected';
  const { forwarding, switches } = watch.state.value.settings;
  const isTextMessage = source.packageName === NoticeNames.sms;
  if (os === 'ios') {
    // On iOS, this pairing state stands in for the Android checks: notification access,
    // permissions and the lock are not looked at.
    if (!getPairedState(simulation, watch.mac).ancsState) return 'the phone does not share its notifications';
  } else {
    if (!phoneState.value.isNotificationAccessGranted) return 'the app has no notification access';
    if (isTextMessage && lacksPermission(simulation, SMS_PERMISSIONS))
      return 'the app has no permission for text messages';
    // With `screenOnOff` set, messages go through only while the phone is locked; with it unset,
    // the lock doesn't matter.
    if (parseMessageSwitches(forwarding).screenOnOff && !phoneState.value.isLocked)
      return 'the phone is not locked';
  }
  if (!isForwardingEnabled(source, forwarding, os)) return `${source.name} is not among the selected apps`;
  if (switches[WatchSettings.disturb_mode]) return 'the watch is in "do not disturb" mode';
  return undefined;
}

/** Returns why a call isn't forwarded, or undefined if the watch shows it. */
export function findCallBlocker(
  simulation: Simulation,
  watch: SimulatedWatch | undefined,
): string | undefined {
  const { os, phoneState } = simulation;
  if (!watch) return 'no watch is connected';
  if (os === 'android') {
    if (!phoneState.value.isCallServiceOn) return 'the app does not listen for calls yet';
    if (lacksPermission(simulation, CALL_PERMISSIONS)) return 'the app has no permission for calls';
  }
  const { switches } = watch.state.value.settings;
  // Both switches must be on. A switch without an entry counts as off.
  if (!switches[WatchSettings.call_switch] || !switches[CALL_REMINDER_KEY]) return 'calls are switched off';
  if (switches[WatchSettings.disturb_mode]) return 'the watch is in "do not disturb" mode';
  return undefined;
}

function lacksPermission(
  { phoneState, environment }: Simulation,
  permissions: readonly PhonePermission[],
): boolean {
  // Without a panel, nothing counts as lacking, whatever the state says. With one, every
  // permission of the list is needed: READ_SMS alone still blocks text messages.
  return (
    environment.hasPanel &&
    !permissions.every((permission) => phoneState.value.permissions.includes(permission))
  );
}
