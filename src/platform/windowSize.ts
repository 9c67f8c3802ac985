import { phone } from './phone';

/** Size of the window when the app started. Layouts that use it don't change when the phone is rotated. */
export const { width: WINDOW_WIDTH, height: WINDOW_HEIGHT } = phone.window;
