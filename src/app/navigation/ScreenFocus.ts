import { AccessibilityInfo, type HostInstance } from 'react-native';
import { isBrowser } from '../widgets/isBrowser';

/** Where somebody who goes by keys or by ear stands on a screen. */
export class ScreenFocus {
  private title: HostInstance | null = null;
  /** What a phone's screen reader is led to where the usual header doesn't stand. */
  private content: HostInstance | null = null;
  /** The header and the page, which the toolkit draws side by side. */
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

  /** Leads to where he was when he left the screen, to the title of a new one, or else to its first heading. */
  restoreFocus(): void {
    if (isBrowser) this.focusInBrowser();
    else this.focusOnPhone();
  }

  /** What the screen is called. */
  get heading(): string {
    return this.headings.find(({ textContent }) => textContent)?.textContent ?? '';
  }

  private focusOnPhone(): void {
    const focusTarget = this.title ?? this.content;
    // The phone itself finds the way back.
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

/** Whoever goes through the tabs stays there until he wants into one. */
const isVisibleTab = (element: Element | null) =>
  element?.getAttribute('role') === 'tab' && !element.closest('[aria-hidden=true]');
