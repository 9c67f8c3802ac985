/*
 * Renders two rows that share one SwipeGroup and checks, for both kinds of delete button, that a
 * tap reaches the right row and the right callback.
 */
import { fireEvent } from '@testing-library/react';
import { findElement, getScreenText, renderScreen, tap } from '../navigation/screenTesting';
import { SwipeGroup } from './SwipeGroup';
import { SwipeRow } from './SwipeRow';
import { Text } from './Text';

/** Taps the button that a swipe reveals. It has no label, because screen readers use another button. */
function tapRevealedButton(label: string): void {
  // The label belongs to the invisible button beside the swipeable part, so its parent contains
  // the whole row, including the unlabelled button.
  const row = findElement(label).parentElement;
  fireEvent.click(row?.querySelector('[aria-hidden=true] [role=button]') as Element);
}

// The boolean is passed as `isDeleteButtonVisible`. If it is true, the visible button carries the
// label itself and can be tapped directly.
it.each([
  ['a swipe reveals', false, tapRevealedButton],
  ['is always visible', true, tap],
])('opens the tapped row, and deletes the row whose delete button %s', async (_, isVisible, tapButton) => {
  jest.useFakeTimers();
  const results: string[] = [];
  const swipeGroup = new SwipeGroup();
  renderScreen(() =>
    ['Breakfast', 'Lunch'].map((name) => (
      <SwipeRow
        key={name}
        itemName={name}
        swipeGroup={swipeGroup}
        onPress={() => results.push(`open ${name}`)}
        onDelete={() => results.push(`delete ${name}`)}
        isDeleteButtonVisible={isVisible}
      >
        <Text>{name}</Text>
      </SwipeRow>
    )),
  );
  expect(getScreenText()).toBe('Breakfast | Lunch');
  await tap('Breakfast');
  await tapButton('Delete: Lunch');
  expect(results).toEqual(['open Breakfast', 'delete Lunch']);
});
