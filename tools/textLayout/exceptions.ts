export interface LayoutException {
  screen?: string;
  text: RegExp;
  reason: string;
}

/** Texts that may be cut off. */
export const exceptions: readonly LayoutException[] = [];
