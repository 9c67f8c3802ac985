/*
 * Puts the controlled search field above a small list whose parent holds the search text, and
 * checks that typing reaches the list.
 */
import { useState } from 'react';
import { enterText, getScreenText, renderScreen } from '../navigation/screenTesting';
import { SearchField } from './SearchField';
import { Text } from './Text';

function CityList() {
  const [searchText, setSearchText] = useState('');
  const cities = ['Berlin', 'Bern', 'Paris'].filter((city) => city.startsWith(searchText));
  return (
    <>
      <SearchField value={searchText} onChange={setSearchText} placeholder="City" />
      <Text>{cities.join(', ')}</Text>
    </>
  );
}

it('filters a list by the text that the user enters', async () => {
  jest.useFakeTimers();
  renderScreen(CityList);
  expect(getScreenText()).toBe('City | Berlin, Bern, Paris');
  // The field's part of the screen text changes from placeholder to value, and "Paris" drops out
  // because it doesn't start with "Ber".
  await enterText('Ber', 'City');
  expect(getScreenText()).toBe('Ber | Berlin, Bern');
});
