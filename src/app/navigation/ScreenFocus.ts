import { AccessibilityInfo, type HostInstance } from 'react-native';
import { isBrowser } from '../widgets/isBrowser';

/** Remembers which element of a screen had the focus of the keyboard or the screen reader, and restores it. */
export class ScreenFocus {
  private titleView: HostInstance | null = null;
  /** Gets the focus of a phone's screen reader if the screen has no standard header. */
  private contentView: HostInstance | null = null;
  /** The header and the content, which React Navigation renders next to each other. */
  private readonly containers = new Set<HTMLElement>();
  private lastFocusedElement?: HTMLElement;
  private hasBeenFocused = false;

  readonly setTitleView = (view: HostInstance | null): void => {
    this.titleView = view;
  };

  readonly setContentView = (view: HostInstance | null) => {
    this.contentView = view;
    return this.addContainer(view);
  };

  readonly addContainer = (view: HostInstance | null) => {
    if (!view || !isBrowser) return undefined;
    const container = view as unknown as HTMLElement;
    const saveFocusedElement = ({ target }: FocusEvent) => {
      this.lastFocusedElement = target as HTMLElement;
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
  get headingText(): string {
    return this.headingElements.find(({ textContent }) => textContent)?.textContent ?? '';
  }

  private focusOnPhone(): void {
    const focusTarget = this.titleView ?? this.contentView;
    // Do this only once. When the user returns to the screen, the phone itself restores the focus.
    if (focusTarget && !this.hasBeenFocused) AccessibilityInfo.sendAccessibilityEvent(focusTarget, 'focus');
    this.hasBeenFocused = true;
  }

  private focusInBrowser(): void {
    const containers = [...this.containers];
    const { activeElement } = document;
    if (containers.some((container) => container.contains(activeElement)) || isVisibleTab(activeElement))
      return;
    const focusTarget = this.lastFocusedElement?.isConnected
      ? this.lastFocusedElement
      : (this.headingElements[0] ?? containers.at(-1));
    if (!focusTarget) return;
    if (focusTarget !== this.lastFocusedElement) focusTarget.tabIndex = -1;
    focusTarget.focus({ preventScroll: true });
  }

  private get headingElements(): HTMLElement[] {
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
