let show: (text: string) => void = () => {};

/** Tells the user something on behalf of a part below the screens and widgets: the text appears as a short toast. */
export function showToast(text: string): void {
  show(text);
}

export function setToastHandler(announcer: (text: string) => void): void {
  show = announcer;
}
