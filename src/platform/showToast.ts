let toastHandler: (text: string) => void = () => {};

/** Shows a short message. For code in folders that can't import the app's widgets. */
export function showToast(text: string): void {
  toastHandler(text);
}

/** Sets the function that shows the messages. */
export function setToastHandler(handler: (text: string) => void): void {
  toastHandler = handler;
}
