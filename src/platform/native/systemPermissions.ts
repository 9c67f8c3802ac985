import type { SystemServices } from './SystemServices';

export type SystemPermissions = Pick<
  SystemServices,
  'checkPermissions' | 'requestPermissions' | 'isPermissionPromptOpen'
>;

/** For platforms other than Android and iOS. They have no permissions. */
export const systemPermissions: SystemPermissions = {
  checkPermissions: async () => ({}),
  requestPermissions: async () => ({}),
  isPermissionPromptOpen: () => false,
};
