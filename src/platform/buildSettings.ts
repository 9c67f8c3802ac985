/** What differs from build to build. The names stand in full, because the bundler puts their values in. */
export const buildSettings = {
  /** "https" in every release; "http" lets a build reach the local cloud. */
  cloudScheme: required('CLOUD_SCHEME', process.env.EXPO_PUBLIC_CLOUD_SCHEME),
  cloudHost: required('CLOUD_HOST', process.env.EXPO_PUBLIC_CLOUD_HOST),
  /** "production" or "test". */
  cloudVariant: required('CLOUD_VARIANT', process.env.EXPO_PUBLIC_CLOUD_VARIANT),
  helpdeskHost: required('HELPDESK_HOST', process.env.EXPO_PUBLIC_HELPDESK_HOST),
  imageStoreHost: required('IMAGE_STORE_HOST', process.env.EXPO_PUBLIC_IMAGE_STORE_HOST),
  websiteHost: required('WEBSITE_HOST', process.env.EXPO_PUBLIC_WEBSITE_HOST),
  supportHost: required('SUPPORT_HOST', process.env.EXPO_PUBLIC_SUPPORT_HOST),
  stravaHost: required('STRAVA_HOST', process.env.EXPO_PUBLIC_STRAVA_HOST),
  timeServer: required('TIME_SERVER', process.env.EXPO_PUBLIC_TIME_SERVER),

  activationUrl: required('ACTIVATION_URL', process.env.EXPO_PUBLIC_ACTIVATION_URL),
  storeLookupUrl: required('STORE_LOOKUP_URL', process.env.EXPO_PUBLIC_STORE_LOOKUP_URL),
  appStorePage: required('APP_STORE_PAGE', process.env.EXPO_PUBLIC_APP_STORE_PAGE),
  playStorePage: required('PLAY_STORE_PAGE', process.env.EXPO_PUBLIC_PLAY_STORE_PAGE),
  contactPage: required('CONTACT_PAGE', process.env.EXPO_PUBLIC_CONTACT_PAGE),
  accountDeletionPage: required('ACCOUNT_DELETION_PAGE', process.env.EXPO_PUBLIC_ACCOUNT_DELETION_PAGE),

  /** The map provider's style documents. Without them maps are a plain ground. */
  lightMapStyle: process.env.EXPO_PUBLIC_LIGHT_MAP_STYLE ?? '',
  darkMapStyle: process.env.EXPO_PUBLIC_DARK_MAP_STYLE ?? '',

  /** Base64 texts. */
  cloudKeyId: required('CLOUD_KEY_ID', process.env.EXPO_PUBLIC_CLOUD_KEY_ID),
  cloudKeySecret: required('CLOUD_KEY_SECRET', process.env.EXPO_PUBLIC_CLOUD_KEY_SECRET),
  passwordPublicKey: required('PASSWORD_PUBLIC_KEY', process.env.EXPO_PUBLIC_PASSWORD_PUBLIC_KEY),
  accountKey: required('ACCOUNT_KEY', process.env.EXPO_PUBLIC_ACCOUNT_KEY),
  accountIv: required('ACCOUNT_IV', process.env.EXPO_PUBLIC_ACCOUNT_IV),
  activationKey: required('ACTIVATION_KEY', process.env.EXPO_PUBLIC_ACTIVATION_KEY),
  personalDataKey: required('PERSONAL_DATA_KEY', process.env.EXPO_PUBLIC_PERSONAL_DATA_KEY),

  helpdeskKey: required('HELPDESK_KEY', process.env.EXPO_PUBLIC_HELPDESK_KEY),
  googleClientId: required('GOOGLE_CLIENT_ID', process.env.EXPO_PUBLIC_GOOGLE_CLIENT_ID),
} as const;

function required(name: string, value: string | undefined): string {
  if (!value) throw new Error(`The build lacks the setting EXPO_PUBLIC_${name}.`);
  return value;
}
