import { buildSettings } from './buildSettings';

/** Keys from the build settings. All except the helpdesk's are encoded in Base64 and have to be decoded before use. */
export const TOKEN_ID_PRODUCE = buildSettings.cloudKeyId;
export const TOKEN_SECRET_PRODUCE = buildSettings.cloudKeySecret;
export const RSA_PUBLIC_PRODUCE = buildSettings.passwordPublicKey;
export const AES_KEY_STORE = buildSettings.accountKey;
export const AES_IV_STORE = buildSettings.accountIv;
export const OtherServerAPI = buildSettings.activationKey;
export const QIV_FEEDBACK_SERVER_APIKEY = buildSettings.helpdeskKey;

/** Matches a number with at least four digits, and separates the last three. */
export const PATTERN_NUM = /(-?\d+)(\d{3})/;

/** Package name of the Android app that stores health records. */
export const DEFAULT_PROVIDER_PACKAGE_NAME = 'com.google.android.apps.healthdata';
