/**
 * Settings that differ between builds. The variables have to be written out, because the bundler replaces them with
 * their values.
 */
export const buildSettings = {
  /** "https" in every release. "http" is only for the local cloud. */
  cloudScheme: requireSetting('CLOUD_SCHEME', process.env.EXPO_PUBLIC_CLOUD_SCHEME),
  cloudHost: requireSetting('CLOUD_HOST', process.env.EXPO_PUBLIC_CLOUD_HOST),
  /** Which cloud the build uses: "production" or "test". */
  cloudVariant: requireSetting('CLOUD_VARIANT', process.env.EXPO_PUBLIC_CLOUD_VARIANT),
  helpdeskHost: requireSetting('HELPDESK_HOST', process.env.EXPO_PUBLIC_HELPDESK_HOST),
  imageStoreHost: requireSetting('IMAGE_STORE_HOST', process.env.EXPO_PUBLIC_IMAGE_STORE_HOST),
  websiteHost: requireSetting('WEBSITE_HOST', process.env.EXPO_PUBLIC_WEBSITE_HOST),
  supportHost: requireSetting('SUPPORT_HOST', process.env.EXPO_PUBLIC_SUPPORT_HOST),
  stravaHost: requireSetting('STRAVA_HOST', process.env.EXPO_PUBLIC_STRAVA_HOST),
  timeServer: requireSetting('TIME_SERVER', process.env.EXPO_PUBLIC_TIME_SERVER),

  activationUrl: requireSetting('ACTIVATION_URL', process.env.EXPO_PUBLIC_ACTIVATION_URL),
  storeLookupUrl: requireSetting('STORE_LOOKUP_URL', process.env.EXPO_PUBLIC_STORE_LOOKUP_URL),
  appStorePage: requireSetting('APP_STORE_PAGE', process.env.EXPO_PUBLIC_APP_STORE_PAGE),
  playStorePage: requireSetting('PLAY_STORE_PAGE', process.env.EXPO_PUBLIC_PLAY_STORE_PAGE),
  contactPage: requireSetting('CONTACT_PAGE', process.env.EXPO_PUBLIC_CONTACT_PAGE),
  accountDeletionPage: requireSetting('ACCOUNT_DELETION_PAGE', process.env.EXPO_PUBLIC_ACCOUNT_DELETION_PAGE),

  /** URLs of the map provider's style documents. Without them, maps have a plain background. */
  lightMapStyle: process.env.EXPO_PUBLIC_LIGHT_MAP_STYLE ?? '',
  darkMapStyle: process.env.EXPO_PUBLIC_DARK_MAP_STYLE ?? '',

  /** Keys, encoded in Base64. */
  cloudKeyId: requireSetting('CLOUD_KEY_ID', process.env.EXPO_PUBLIC_CLOUD_KEY_ID),
  cloudKeySecret: requireSetting('CLOUD_KEY_SECRET', process.env.EXPO_PUBLIC_CLOUD_KEY_SECRET),
  passwordPublicKey: requireSetting('PASSWORD_PUBLIC_KEY', process.env.EXPO_PUBLIC_PASSWORD_PUBLIC_KEY),
  accountKey: requireSetting('ACCOUNT_KEY', process.env.EXPO_PUBLIC_ACCOUNT_KEY),
  accountIv: requireSetting('ACCOUNT_IV', process.env.EXPO_PUBLIC_ACCOUNT_IV),
  activationKey: requireSetting('ACTIVATION_KEY', process.env.EXPO_PUBLIC_ACTIVATION_KEY),
  personalDataKey: requireSetting('PERSONAL_DATA_KEY', process.env.EXPO_PUBLIC_PERSONAL_DATA_KEY),

  helpdeskKey: requireSetting('HELPDESK_KEY', process.env.EXPO_PUBLIC_HELPDESK_KEY),
  googleClientId: requireSetting('GOOGLE_CLIENT_ID', process.env.EXPO_PUBLIC_GOOGLE_CLIENT_ID),
} as const;

/** Returns the value, or throws an error if the build doesn't have it. */
function requireSetting(name: string, value: string | undefined): string {
  if (!value) throw new Error(`The build setting EXPO_PUBLIC_${name} is missing.`);
  return value;
}
