import type { SystemServices } from './SystemServices';

export type SystemPermissions = Pick<
  SystemServices,
  'checkPermissions' | 'requestPermissions' | 'isPermissionPromptOpen'
>;

/** Neither Android nor iOS: there is nobody to ask. */
export const systemPermissions: SystemPermissions = {
  checkPermissions: async () => ({}),
  requestPermissions: async () => ({}),
  isPermissionPromptOpen: () => false,
};
