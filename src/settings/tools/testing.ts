import { fireEvent } from '@testing-library/react';
import { advanceTime, findElement } from '../../app/navigation/screenTesting';

/** Taps the delete button that appears when the user swipes a row to the left. */
export async function deleteRow(itemName: string): Promise<void> {
  const row = findElement(`Delete: ${itemName}`).parentElement;
  fireEvent.click(row?.querySelector('[aria-hidden] [role=button]') as Element);
  await advanceTime();
}

/** Moves a row up (if the number is negative) or down, with the keyboard. */
export async function moveRow(name: string, positions: number): Promise<void> {
  const handle = findElement(name);
  const key = positions < 0 ? 'ArrowUp' : 'ArrowDown';
  for (let count = 0; count < Math.abs(positions); count++) fireEvent.keyDown(handle, { key });
  await advanceTime();
}
