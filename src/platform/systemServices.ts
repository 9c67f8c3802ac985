export { systemServices } from './native/modules';
export type {
  InstalledAppInfo,
  PermissionAnswers,
  PhonePermission,
} from './native/SystemServices';
