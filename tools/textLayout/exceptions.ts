export interface LayoutException {
  screen?: string;
  text: RegExp;
  reason: string;
}

/** Texts that may be cut off. */
export const exceptions: readonly LayoutException[] = [
  {
    screen: 'home',
    text: /：/,
    reason: "The cloud's editors write the release notes. The update screen shows them in full.",
  },
];
