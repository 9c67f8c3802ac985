export { systemServices } from './native/modules';
export type {
  InstalledAppInfo,
  PermissionAnswer,
  PermissionAnswers,
  PhonePermission,
} from './native/SystemServices';
