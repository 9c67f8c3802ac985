import { AppState, type NativeEventSubscription, type Permission, PermissionsAndroid } from 'react-native';
import { TaskQueue } from '../storage/TaskQueue';
import type { PermissionStatus, PermissionStatuses, PhonePermission } from './SystemServices';
import type { SystemPermissions } from './systemPermissions';

const toAndroidPermission = (name: PhonePermission) => `android.permission.${name}` as Permission;

const STATUS_BY_RESULT = {
  granted: 'granted',
  denied: 'denied',
  never_ask_again: 'blocked',
} as const satisfies Record<string, PermissionStatus>;

/** The permission prompt covers the app. If the app stays in the foreground for this long, no prompt was shown. */
const PROMPT_OPENING_TIMEOUT_MS = 5000;

/** Android shows one prompt at a time. A second request would never get a result. */
const promptQueue = new TaskQueue();
let openPromptCount = 0;

async function checkPermissions(names: readonly PhonePermission[]): Promise<PermissionStatuses> {
  const areGranted = await Promise.all(
    names.map((name) => PermissionsAndroid.check(toAndroidPermission(name))),
  );
  return Object.fromEntries(names.map((name, index) => [name, areGranted[index] ? 'granted' : 'denied']));
}

async function showPermissionPrompt(names: readonly PhonePermission[]): Promise<PermissionStatuses> {
  const results = await PermissionsAndroid.requestMultiple(names.map(toAndroidPermission));
  return Object.fromEntries(
    names.map((name) => [name, STATUS_BY_RESULT[results[toAndroidPermission(name)]]]),
  );
}

/** Shows the prompt and returns the result. If Android never returns one, returns the current permissions instead. */
async function requestOrCheckPermissions(names: readonly PhonePermission[]): Promise<PermissionStatuses> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let subscription: NativeEventSubscription | undefined;
  try {
    return await new Promise<PermissionStatuses>((resolve, reject) => {
      const onAppStateChange = (state: string) => {
        clearTimeout(timer);
        if (state === 'active')
          timer = setTimeout(() => resolve(checkPermissions(names)), PROMPT_OPENING_TIMEOUT_MS);
      };
      subscription = AppState.addEventListener('change', onAppStateChange);
      onAppStateChange(AppState.currentState);
      showPermissionPrompt(names).then(resolve, reject);
    });
  } finally {
    clearTimeout(timer);
    subscription?.remove();
  }
}

export const systemPermissions: SystemPermissions = {
  checkPermissions,
  async requestPermissions(names) {
    openPromptCount += 1;
    try {
      return await promptQueue.run('prompt', () => requestOrCheckPermissions(names));
    } finally {
      openPromptCount -= 1;
    }
  },
  isPermissionPromptOpen: () => openPromptCount > 0,
};
