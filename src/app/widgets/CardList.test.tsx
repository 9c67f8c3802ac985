import { render } from '@testing-library/react';
import { View } from 'react-native';
import { CardList } from './CardList';

it("keeps the dividers between its rows when it's rendered again", () => {
  const list = () => (
    <CardList
      items={['Ada', 'Ben']}
      getKey={(name) => name}
      renderRow={(name) => <View aria-label={name} />}
    />
  );
  const { getByLabelText, rerender } = render(list());
  const line = getByLabelText('Ada').nextSibling;
  rerender(list());
  expect(line).not.toBeNull();
  expect(getByLabelText('Ada').nextSibling).toBe(line);
});
