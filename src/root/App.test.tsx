import { act, render } from '@testing-library/react';
import { useToday } from '../app/context/useToday';
import { Text } from '../app/widgets/Text';
import { showConfirmDialog } from '../platform/confirmDialog';
import { formatDate } from '../platform/dates/calendar';
import { showToast } from '../platform/showToast';
import App from './App';

// With the fonts reported as loaded, App draws Navigation and not the splash screen.
jest.mock('../app/theme/useFonts', () => ({ useFonts: () => true }));

/**
 * Jest lifts jest.mock above the imports and lets its factory use outer variables only if their
 * names start with "mock".
 */
const mockTodayScreen = () => <Text>{`Today: ${formatDate(useToday(), 'MM/DD')}. `}</Text>;
jest.mock('./Navigation', () => ({ Navigation: () => mockTodayScreen() }));

// Don't import `screenTesting.tsx` here. It also imports the modules that show messages, so they would never be
// missing.
it('updates open screens at midnight, and shows the messages of code without a screen', async () => {
  // Months count from 0, so this is 28 February, 30 seconds before midnight.
  jest.useFakeTimers({ now: new Date(2026, 1, 28, 23, 59, 30) });
  render(<App />);
  const getTextAfter = async (ms: number) => {
    await act(() => jest.advanceTimersByTimeAsync(ms));
    return document.body.textContent;
  };
  expect(await getTextAfter(0)).toBe('Today: 02/28. ');
  expect(await getTextAfter(30_000)).toBe('Today: 03/01. ');
  act(() => {
    showToast('Saved.');
    void showConfirmDialog({ content: 'Update?', leftTitle: 'No', rightTitle: 'Yes' });
  });
  expect(await getTextAfter(0)).toBe('Today: 03/01. Update?NoYesSaved.');
});
