let toastHandler: (text: string) => void = () => {};

/** Tells the user something on behalf of a part below the screens and widgets: the text appears as a short toast. */
export function showToast(text: string): void {
  toastHandler(text);
}

export function setToastHandler(handler: (text: string) => void): void {
  toastHandler = handler;
}
