import { setToastHandler } from '../../platform/showToast';
import * as toast from './toast';

/** Hands on what the user would read in short toasts, whether a screen shows them or a part that has none. */
export function onToast(handler: (text: string) => void): void {
  jest.spyOn(toast, 'toastShort').mockImplementation((text) => handler(text));
  setToastHandler(handler);
}
