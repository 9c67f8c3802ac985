/*
 * Finds the first obstacle between an incoming notice and the watch. The panel's actions pass in
 * the connected watch, if there is one, and show the notice only when undefined comes back;
 * otherwise the returned text completes the sentence "stayed on the phone, because …". Phone
 * conditions come before the watch's settings, and nothing is changed along the way.
 */
import { NoticeNames, WatchSettings } from '../../src/device/enumerations';
import type { PhonePermission } from '../../src/platform/native/SystemServices';
import type { SimulatedWatch } from '../watch/SimulatedWatch';
import { CALL_REMINDER } from '../watch/settings';
import { isForwarded, messageSwitches, type NoticeSource } from './noticeSources';
import { pairedState } from './pairing';
import type { Simulation } from './Simulation';

const FOR_TEXTS: readonly PhonePermission[] = ['READ_SMS', 'RECEIVE_SMS'];
const FOR_CALLS: readonly PhonePermission[] = ['READ_PHONE_STATE', 'READ_CALL_LOG'];

/** Why a message stays on the phone, or undefined when the watch shows it. */
export function obstacleOfMessage(
  simulation: Simulation,
  watch: SimulatedWatch | undefined,
  source: NoticeSource,
): string | undefined {
  const { kind, phone } = simulation;
  // Comes first because everything below reads the watch's settings.
  if (!watch) return 'no watch is connected';
  const { forwarding, switches } = watch.state.value.settings;
  const isText = source.packageName === NoticeNames.sms;
  if (kind === 'ios') {
    if (!pairedState(simulation, watch.mac).ancsState) return 'the phone keeps its notices to itself';
  } else {
    // Access to notices is needed for every app on Android; the permissions below concern text
    // messages alone.
    if (!phone.value.isNotificationAccessGranted) return 'the app may not see notices';
    if (isText && isMissing(simulation, FOR_TEXTS)) return 'the app may not read text messages';
    if (messageSwitches(forwarding).screenOnOff && !phone.value.isLocked) return 'the phone is not locked';
  }
  // Depends on the kind of phone as well as on the stored choice, so the same source can differ
  // between the two platforms.
  if (!isForwarded(source, forwarding, kind)) return `${source.name} is not among the chosen apps`;
  if (switches[WatchSettings.disturb_mode]) return 'the watch must not disturb';
  return undefined;
}

/** Why the watch does not tell of a call. */
export function obstacleOfCall(
  simulation: Simulation,
  watch: SimulatedWatch | undefined,
): string | undefined {
  const { kind, phone } = simulation;
  if (!watch) return 'no watch is connected';
  if (kind === 'android') {
    if (!phone.value.isCallServiceOn) return 'the app does not listen for calls yet';
    if (isMissing(simulation, FOR_CALLS)) return 'the app may not know of calls';
  }
  const { switches } = watch.state.value.settings;
  // Either switch is enough to silence calls: with the call switch on and the reminder off, the
  // result is still "calls are switched off".
  if (!switches[WatchSettings.call_switch] || !switches[CALL_REMINDER]) return 'calls are switched off';
  if (switches[WatchSettings.disturb_mode]) return 'the watch must not disturb';
  return undefined;
}

function isMissing({ phone, around }: Simulation, permissions: readonly PhonePermission[]): boolean {
  // Permissions count only where there is a panel; elsewhere the answer is false even for an empty
  // list of granted permissions.
  return around.hasPanel && !permissions.every((permission) => phone.value.permissions.includes(permission));
}
