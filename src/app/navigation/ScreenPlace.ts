import { AccessibilityInfo, type HostInstance } from 'react-native';
import { isBrowser } from '../widgets/isBrowser';

/** Where somebody who goes by keys or by ear stands on a screen. */
export class ScreenPlace {
  private title: HostInstance | null = null;
  /** What a phone's screen reader is led to where the usual header doesn't stand. */
  private page: HostInstance | null = null;
  /** The header and the page, which the toolkit draws side by side. */
  private readonly parts = new Set<HTMLElement>();
  private last?: HTMLElement;
  private isVisited = false;

  readonly setTitle = (title: HostInstance | null): void => {
    this.title = title;
  };

  readonly setPage = (view: HostInstance | null) => {
    this.page = view;
    return this.addPart(view);
  };

  readonly addPart = (view: HostInstance | null) => {
    if (!view || !isBrowser) return undefined;
    const part = view as unknown as HTMLElement;
    const remember = ({ target }: FocusEvent) => {
      this.last = target as HTMLElement;
    };
    this.parts.add(part);
    part.addEventListener('focusin', remember);
    return () => {
      this.parts.delete(part);
      part.removeEventListener('focusin', remember);
    };
  };

  /** Leads to where he was when he left the screen, to the title of a new one, or else to its first heading. */
  enter(): void {
    if (isBrowser) this.enterInBrowser();
    else this.enterOnPhone();
  }

  /** What the screen is called. */
  get name(): string {
    return this.headings.find(({ textContent }) => textContent)?.textContent ?? '';
  }

  private enterOnPhone(): void {
    const place = this.title ?? this.page;
    // The phone itself finds the way back.
    if (place && !this.isVisited) AccessibilityInfo.sendAccessibilityEvent(place, 'focus');
    this.isVisited = true;
  }

  private enterInBrowser(): void {
    const parts = [...this.parts];
    const { activeElement } = document;
    if (parts.some((part) => part.contains(activeElement)) || isPressedTab(activeElement)) return;
    const place = this.last?.isConnected ? this.last : (this.headings[0] ?? parts.at(-1));
    if (!place) return;
    if (place !== this.last) place.tabIndex = -1;
    place.focus({ preventScroll: true });
  }

  private get headings(): HTMLElement[] {
    return [...this.parts].flatMap((part) => [...part.querySelectorAll<HTMLElement>('[role=heading]')]);
  }
}

/** Whoever goes through the tabs stays there until he wants into one. */
const isPressedTab = (element: Element | null) =>
  element?.getAttribute('role') === 'tab' && !element.closest('[aria-hidden=true]');
