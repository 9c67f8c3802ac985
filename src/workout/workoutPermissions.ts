import { phone } from '../platform/phone';
import { type PermissionStatuses, type PhonePermission, systemServices } from '../platform/systemServices';

const ANDROID_10 = 29;
const ANDROID_13 = 33;

const IN_USE: readonly PhonePermission[] = ['ACCESS_FINE_LOCATION', 'ACCESS_COARSE_LOCATION'];
const STORAGE: readonly PhonePermission[] = ['WRITE_EXTERNAL_STORAGE', 'READ_EXTERNAL_STORAGE'];

const ask = (names: readonly PhonePermission[]): Promise<PermissionStatuses> =>
  systemServices.requestPermissions(names).catch(() => ({}));

/** Phones grant the position in the background only to those who have it in use. */
async function askInTurn(
  first: readonly PhonePermission[],
  then: PhonePermission,
): Promise<PermissionStatuses> {
  return { ...(await ask(first)), ...(await ask([then])) };
}

/** Asks for all that a workout uses. Whether the phone lets the app know its position at all. */
export async function askForPosition(): Promise<boolean> {
  const answers = await askForWorkout();
  const names: readonly PhonePermission[] =
    phone.kind === 'ios' ? ['LOCATION_WHEN_IN_USE', 'LOCATION_ALWAYS'] : IN_USE;
  return names.some((name) => answers[name] === 'granted');
}

/** Whether a workout can be recorded with the phone in a pocket. */
export async function mayRecordWorkout(): Promise<boolean> {
  const answers = await askForWorkout();
  return needed().every((name) => answers[name] === 'granted');
}

function askForWorkout(): Promise<PermissionStatuses> {
  if (phone.kind === 'ios') return askInTurn(['LOCATION_WHEN_IN_USE'], 'LOCATION_ALWAYS');
  return askInTurn(['ACTIVITY_RECOGNITION', ...IN_USE, ...STORAGE], 'ACCESS_BACKGROUND_LOCATION');
}

/** What each system has to be asked for. */
function needed(): readonly PhonePermission[] {
  if (phone.kind === 'ios') return ['LOCATION_ALWAYS'];
  if (phone.version < ANDROID_10) return [...IN_USE, ...STORAGE];
  const always: readonly PhonePermission[] = [
    ...IN_USE,
    'ACTIVITY_RECOGNITION',
    'ACCESS_BACKGROUND_LOCATION',
  ];
  return phone.version >= ANDROID_13 ? always : [...always, ...STORAGE];
}
