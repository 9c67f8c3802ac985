import { AccessibilityInfo, type HostInstance } from 'react-native';
import { isBrowser } from '../widgets/isBrowser';

/** Remembers which element of a screen had the focus of the keyboard or the screen reader, and restores it. */
export class ScreenFocus {
  private title: HostInstance | null = null;
  /** Gets the focus of a phone's screen reader if the screen has no standard header. */
  private content: HostInstance | null = null;
  /** The header and the content, which React Navigation renders next to each other. */
  private readonly containers = new Set<HTMLElement>();
  private lastFocused?: HTMLElement;
  private hasBeenFocused = false;

  readonly setTitle = (title: HostInstance | null): void => {
    this.title = title;
  };

  readonly setContent = (view: HostInstance | null) => {
    this.content = view;
    return this.addContainer(view);
  };

  readonly addContainer = (view: HostInstance | null) => {
    if (!view || !isBrowser) return undefined;
    const container = view as unknown as HTMLElement;
    const saveFocusedElement = ({ target }: FocusEvent) => {
      this.lastFocused = target as HTMLElement;
    };
    this.containers.add(container);
    container.addEventListener('focusin', saveFocusedElement);
    return () => {
      this.containers.delete(container);
      container.removeEventListener('focusin', saveFocusedElement);
    };
  };

  /**
   * Moves the focus to the element that had it when the user left the screen. On a new screen, moves it to the title or
   * to the first heading.
   */
  restoreFocus(): void {
    if (isBrowser) this.focusInBrowser();
    else this.focusOnPhone();
  }

  /** Text of the screen's first heading. */
  get heading(): string {
    return this.headings.find(({ textContent }) => textContent)?.textContent ?? '';
  }

  private focusOnPhone(): void {
    const focusTarget = this.title ?? this.content;
    // Do this only once. When the user returns to the screen, the phone itself restores the focus.
    if (focusTarget && !this.hasBeenFocused) AccessibilityInfo.sendAccessibilityEvent(focusTarget, 'focus');
    this.hasBeenFocused = true;
  }

  private focusInBrowser(): void {
    const containers = [...this.containers];
    const { activeElement } = document;
    if (containers.some((container) => container.contains(activeElement)) || isVisibleTab(activeElement))
      return;
    const focusTarget = this.lastFocused?.isConnected
      ? this.lastFocused
      : (this.headings[0] ?? containers.at(-1));
    if (!focusTarget) return;
    if (focusTarget !== this.lastFocused) focusTarget.tabIndex = -1;
    focusTarget.focus({ preventScroll: true });
  }

  private get headings(): HTMLElement[] {
    return [...this.containers].flatMap((container) => [
      ...container.querySelectorAll<HTMLElement>('[role=heading]'),
    ]);
  }
}

/**
 * Whether the element is a tab of the visible tab bar. Users who move through the tabs with the keyboard keep the focus
 * there.
 */
const isVisibleTab = (element: Element | null) =>
  element?.getAttribute('role') === 'tab' && !element.closest('[aria-hidden=true]');
