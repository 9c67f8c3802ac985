import { phone } from './phone';

/** The window as it was when the app started: what is laid out by it does not move when the phone turns. */
export const { width: WINDOW_WIDTH, height: WINDOW_HEIGHT } = phone.window;
