import { type Permission, PermissionsAndroid } from 'react-native';
import type { PermissionAnswer, PhonePermission } from './SystemServices';
import type { SystemPermissions } from './systemPermissions';

const systemName = (name: PhonePermission) => `android.permission.${name}` as Permission;

const ANSWERS = {
  granted: 'granted',
  denied: 'denied',
  never_ask_again: 'blocked',
} as const satisfies Record<string, PermissionAnswer>;

export const systemPermissions: SystemPermissions = {
  async checkPermissions(names) {
    const isGranted = await Promise.all(names.map((name) => PermissionsAndroid.check(systemName(name))));
    return Object.fromEntries(names.map((name, index) => [name, isGranted[index] ? 'granted' : 'denied']));
  },
  async requestPermissions(names) {
    const answers = await PermissionsAndroid.requestMultiple(names.map(systemName));
    return Object.fromEntries(names.map((name) => [name, ANSWERS[answers[systemName(name)]]]));
  },
};
