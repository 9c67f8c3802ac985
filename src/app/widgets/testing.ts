import { setToastHandler } from '../../platform/showToast';
import * as toast from './toast';

/** Calls the handler with the text of each short toast, whether a screen or other code shows it. */
export function onToast(handler: (text: string) => void): void {
  jest.spyOn(toast, 'toastShort').mockImplementation((text) => handler(text));
  setToastHandler(handler);
}
