/** Keys of the manufacturer's development and test clouds. Only builds that import this file contain them. */
export const TOKEN_ID_DEV = process.env.EXPO_PUBLIC_DEV_CLOUD_KEY_ID ?? '';
export const TOKEN_SECRET_DEV = process.env.EXPO_PUBLIC_DEV_CLOUD_KEY_SECRET ?? '';
export const TOKEN_ID_TEST = process.env.EXPO_PUBLIC_TEST_CLOUD_KEY_ID ?? '';
export const TOKEN_SECRET_TEST = process.env.EXPO_PUBLIC_TEST_CLOUD_KEY_SECRET ?? '';
export const RSA_PUBLIC_TEST = process.env.EXPO_PUBLIC_TEST_PASSWORD_PUBLIC_KEY ?? '';
