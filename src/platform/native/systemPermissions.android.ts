import { AppState, type Permission, PermissionsAndroid } from 'react-native';
import { TaskQueue } from '../storage/TaskQueue';
import type { PermissionStatus, PermissionStatuses, PhonePermission } from './SystemServices';
import type { SystemPermissions } from './systemPermissions';

const systemName = (name: PhonePermission) => `android.permission.${name}` as Permission;

const ANSWERS = {
  granted: 'granted',
  denied: 'denied',
  never_ask_again: 'blocked',
} as const satisfies Record<string, PermissionStatus>;

/** The system's question covers the app: with that in front for so long, there is none. */
const LONGEST_OPENING_MS = 5000;

/** Android shows one question at a time, and a second one would never be answered. */
const turns = new TaskQueue();
let openQuestions = 0;

async function checkPermissions(names: readonly PhonePermission[]): Promise<PermissionStatuses> {
  const isGranted = await Promise.all(names.map((name) => PermissionsAndroid.check(systemName(name))));
  return Object.fromEntries(names.map((name, index) => [name, isGranted[index] ? 'granted' : 'denied']));
}

async function ask(names: readonly PhonePermission[]): Promise<PermissionStatuses> {
  const answers = await PermissionsAndroid.requestMultiple(names.map(systemName));
  return Object.fromEntries(names.map((name) => [name, ANSWERS[answers[systemName(name)]]]));
}

/** What the question comes to, or how things stand when the system has forgotten it. */
function askOrCheck(names: readonly PhonePermission[]): Promise<PermissionStatuses> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let end = () => {};
  const answers = new Promise<PermissionStatuses>((resolve, reject) => {
    const watch = (state: string) => {
      clearTimeout(timer);
      if (state === 'active') timer = setTimeout(() => resolve(checkPermissions(names)), LONGEST_OPENING_MS);
    };
    const appStates = AppState.addEventListener('change', watch);
    end = () => {
      clearTimeout(timer);
      appStates.remove();
    };
    watch(AppState.currentState);
    ask(names).then(resolve, reject);
  });
  return answers.finally(end);
}

export const systemPermissions: SystemPermissions = {
  checkPermissions,
  async requestPermissions(names) {
    openQuestions += 1;
    try {
      return await turns.run('question', () => askOrCheck(names));
    } finally {
      openQuestions -= 1;
    }
  },
  isPermissionPromptOpen: () => openQuestions > 0,
};
