import { act, fireEvent, type Matcher, render, screen } from '@testing-library/react';
import { View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { createStore } from 'zustand/vanilla';
import { useStore } from '../context/useStore';
// Import these for their side effects: they show the dialogs and toasts that code outside the screens requests.
import '../widgets/confirmDialogHandler';
import '../widgets/toast';
import { OverlayHost } from '../widgets/overlay/OverlayHost';
import { overlays } from '../widgets/overlay/overlays';
import { TouchFilter } from '../widgets/TouchFilter';
import { CurrentScreenProvider } from './CurrentScreenProvider';
import { ScreenFocus } from './ScreenFocus';
import { ScreenHeader } from './ScreenHeader';
import { useScreenProps } from './screenProps';
import { createTestNavigation } from './testing';
import type { ScreenComponent } from './types';

/**
 * React saves the call stack of each element that it creates. With Jest's limit of 100 lines, this takes a third of the
 * time of large screens.
 */
Error.stackTraceLimit = 20;

/** Removes the dialogs and toasts of the previous test, and its taps. Otherwise, a tap may count as a double tap. */
beforeEach(() => {
  overlays.setState({ entries: [] });
  TouchFilter.timeMap.clear();
});

/**
 * Opens a screen with its header, dialogs and toasts. Only needs the params that the test uses. Returns the screen's
 * `navigation`, whose mocks have the calls that open and close screens.
 */
export const renderScreen = <Params extends object>(
  Screen: ScreenComponent<Params>,
  params?: Partial<Params>,
) => openScreen(Screen, params).navigation;

function openScreen<Params extends object>(Screen: ScreenComponent<Params>, params?: Partial<Params>) {
  const navigation = createTestNavigation({ ...params } as Params);
  const paramsStore = createStore(() => params ?? {});
  const { setParams } = navigation;
  // The navigator also renders the screen and its header again when a param changes.
  navigation.setParams = (newParams) => {
    setParams(newParams);
    paramsStore.setState(newParams);
  };
  const screenFocus = new ScreenFocus();

  function TestScreen() {
    useStore(paramsStore);
    const screenProps = useScreenProps();
    const options = Screen.navigationOptions?.({ navigation, screenProps }) ?? {};
    return (
      <SafeAreaInsetsContext value={{ top: 24, left: 0, right: 0, bottom: 0 }}>
        <OverlayHost>
          {options.header !== false && (
            <ScreenHeader navigation={navigation} options={options} screenFocus={screenFocus} />
          )}
          <CurrentScreenProvider navigation={navigation}>
            <View testID="screen">
              <Screen navigation={navigation} screenProps={screenProps} />
            </View>
          </CurrentScreenProvider>
        </OverlayHost>
      </SafeAreaInsetsContext>
    );
  }

  const { unmount } = render(<TestScreen />);
  return { navigation, unmount };
}

/**
 * Opens the screen that the previous one has requested last, with its params. Until it closes, the previous screen is
 * hidden. Needs fake timers.
 */
export async function openNextScreen<Params extends object>(
  Screen: ScreenComponent<Params>,
  { navigate }: Pick<ReturnType<typeof renderScreen>, 'navigate'>,
) {
  const previousScreen = [...document.body.children];
  document.body.replaceChildren();
  const { navigation, unmount } = openScreen(Screen, navigate.mock.lastCall?.[1] as Partial<Params>);
  navigation.pop.mockImplementation(() => {
    unmount();
    document.body.replaceChildren(...previousScreen);
  });
  await advanceTime();
  return navigation;
}

/**
 * Waits for responses and rendered changes. Needs fake timers. By default, this takes as long as the pause between two
 * taps of a user.
 */
export async function advanceTime(ms = 1000): Promise<void> {
  // React renders changes, and runs the effects that send the next request, only after each `act`.
  const stepMs = ms / 4;
  for (let step = 0; step < 4; step++) await act(() => jest.advanceTimersByTimeAsync(stepMs));
}

/** Removes the marks that say where a long word may be split. */
const normalizeText = (text: string) => text.replaceAll('\u00ad', '').trim();

/** Whether the user can use the element. They can't if a dialog covers it. */
const isInteractive = (element: Element | null): boolean =>
  element === null || (!(element as HTMLElement).inert && isInteractive(element.parentElement));

/**
 * Returns the element with this text or label that the user can use. If there are several, returns the last one, which
 * is in front.
 */
export function findElement(text: Matcher): HTMLElement {
  const elements = [
    ...screen.queryAllByText(text, { normalizer: normalizeText }),
    ...screen.queryAllByLabelText(text),
  ];
  const element = elements.findLast(isInteractive);
  if (!element) throw new Error(`The screen has no "${text}", only: ${getScreenText()}`);
  return element;
}

/** Taps the elements with these texts or labels one after the other, and waits after each tap. Needs fake timers. */
export async function tap(...texts: Matcher[]): Promise<void> {
  for (const text of texts) {
    fireEvent.click(findElement(text));
    await advanceTime();
  }
}

/**
 * Enters a text into the only field, or into the one with this label or placeholder. Replaces the previous text. Like a
 * browser, this leaves out what is longer than the field allows.
 */
export async function enterText(text: string, field?: Matcher): Promise<void> {
  const input = field
    ? (screen.queryAllByPlaceholderText(field).at(-1) ?? findElement(field))
    : screen.getByRole('textbox');
  const maxLength = Number(input.getAttribute('maxlength') ?? text.length);
  fireEvent.change(input, { target: { value: text.slice(0, maxLength) } });
  await advanceTime(0);
}

/** Turns the wheel with this label, or the only wheel of a sheet with this title, to a row. */
export function turnWheel(label: Matcher, row: string): void {
  const wheel = screen.getByLabelText(label, { selector: '[role=slider]' });
  const getRow = () => wheel.getAttribute('aria-valuetext');
  fireEvent.keyDown(wheel, { key: 'Home' });
  // Skip ten rows at a time first, because a wheel with hundreds of rows takes seconds otherwise.
  const rows = [...(wheel.firstElementChild?.firstElementChild?.children ?? [])];
  const rowIndex = rows.findIndex(({ textContent }) => textContent === row);
  for (let index = 10; index <= rowIndex; index += 10) fireEvent.keyDown(wheel, { key: 'PageDown' });
  while (getRow() !== row) {
    const previousRow = getRow();
    fireEvent.keyDown(wheel, { key: 'ArrowDown' });
    if (getRow() === previousRow) throw new Error(`The wheel "${label}" has no row "${row}".`);
  }
}

/**
 * Returns what the user reads, from top to bottom: texts, the content of text fields, "on" or "off" for each switch,
 * and "(loading)" for a loading indicator. While a dialog is open, returns only the dialog.
 */
export function getScreenText(): string {
  return getTexts(document.body).join(' | ');
}

/** Returns the texts or labels of all selected options, ticked checkboxes and selected tabs. */
export function getSelectedOptions(): string[] {
  const options = document.querySelectorAll('[aria-checked=true]:not([role=switch]), [aria-selected=true]');
  return [...options]
    .filter(isInteractive)
    .map((option) => getTexts(option).join(' | ') || (option.getAttribute('aria-label') ?? ''));
}

function getTexts(element: Element): string[] {
  if ((element as HTMLElement).inert) return [];
  if (element instanceof HTMLInputElement || element instanceof HTMLTextAreaElement)
    return [element.value || element.placeholder];
  if (element.getAttribute('role') === 'switch')
    return [element.getAttribute('aria-checked') === 'true' ? 'on' : 'off'];
  if (element.getAttribute('role') === 'progressbar' && !element.textContent) return ['(loading)'];
  const hasText = [...element.childNodes].some(
    ({ nodeType, textContent }) => nodeType === Node.TEXT_NODE && textContent?.trim(),
  );
  return hasText ? [normalizeText(element.textContent ?? '')] : [...element.children].flatMap(getTexts);
}
