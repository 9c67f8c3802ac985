import { buildSettings } from './buildSettings';

/** Keys as the build gives them: Base64 texts, save the helpdesk's. The cloud paths unit decodes them. */
export const TOKEN_ID_PRODUCE = buildSettings.cloudKeyId;
export const TOKEN_SECRET_PRODUCE = buildSettings.cloudKeySecret;
export const RSA_PUBLIC_PRODUCE = buildSettings.passwordPublicKey;
export const AES_KEY_STORE = buildSettings.accountKey;
export const AES_IV_STORE = buildSettings.accountIv;
export const OtherServerAPI = buildSettings.activationKey;
export const QIV_FEEDBACK_SERVER_APIKEY = buildSettings.helpdeskKey;

/** Splits the last three digits off a run of at least four. */
export const PATTERN_NUM = /(-?\d+)(\d{3})/;

/** The provider of the health platform on Android phones. */
export const DEFAULT_PROVIDER_PACKAGE_NAME = 'com.google.android.apps.healthdata';
