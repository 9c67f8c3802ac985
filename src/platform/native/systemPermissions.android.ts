import { type Permission, PermissionsAndroid } from 'react-native';
import { Turns } from '../storage/Turns';
import type { PermissionAnswer, PhonePermission } from './SystemServices';
import type { SystemPermissions } from './systemPermissions';

const systemName = (name: PhonePermission) => `android.permission.${name}` as Permission;

const ANSWERS = {
  granted: 'granted',
  denied: 'denied',
  never_ask_again: 'blocked',
} as const satisfies Record<string, PermissionAnswer>;

/** Android shows one question at a time, and a second one would never be answered. */
const turns = new Turns();
let openQuestions = 0;

export const systemPermissions: SystemPermissions = {
  async checkPermissions(names) {
    const isGranted = await Promise.all(names.map((name) => PermissionsAndroid.check(systemName(name))));
    return Object.fromEntries(names.map((name, index) => [name, isGranted[index] ? 'granted' : 'denied']));
  },
  async requestPermissions(names) {
    openQuestions += 1;
    try {
      const ask = () => PermissionsAndroid.requestMultiple(names.map(systemName));
      const answers = await turns.take('question', ask);
      return Object.fromEntries(names.map((name) => [name, ANSWERS[answers[systemName(name)]]]));
    } finally {
      openQuestions -= 1;
    }
  },
  isAsking: () => openQuestions > 0,
};
