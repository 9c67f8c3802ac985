/*
 * Checks that `CardList` shows its rows in order and that a second render keeps the same divider
 * node in the document instead of replacing it.
 */
import { render } from '@testing-library/react';
import { View } from 'react-native';
import { CardList } from './CardList';

it("keeps the dividers between its rows when it's rendered again", () => {
  // A function, because React may skip rendering when it's given the very same element again.
  const list = () => (
    <CardList
      items={['Ada', 'Ben']}
      getKey={(name) => name}
      renderRow={(name) => <View aria-label={name} />}
    />
  );
  const { getAllByLabelText, getByLabelText, rerender } = render(list());
  expect(getAllByLabelText(/./).map((row) => row.getAttribute('aria-label'))).toEqual(['Ada', 'Ben']);
  const line = getByLabelText('Ada').nextSibling;
  rerender(list());
  // Without this check, a list with no divider would pass, since `null` equals `null` below.
  expect(line).not.toBeNull();
  expect(getByLabelText('Ada').nextSibling).toBe(line);
});
