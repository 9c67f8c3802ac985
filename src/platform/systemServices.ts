export { systemServices } from './native/modules';
export type {
  InstalledAppInfo,
  PermissionStatuses,
  PhonePermission,
} from './native/SystemServices';
