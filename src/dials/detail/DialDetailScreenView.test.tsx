import { fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { useScreenProps } from '../../app/navigation/screenProps';
import { createTestNavigation } from '../../app/navigation/testing';
import { toStoreFace } from '../faces/faceRecords';
import { createFaceRecord, createWatchFaces, FIRST_MODEL_WATCH, testDynamics } from '../testing';
import type { DialDetailParams } from './DialDetailScreen';
import { DialDetailScreenView } from './DialDetailScreenView';

const navigation = createTestNavigation<DialDetailParams>();

function TestScreen() {
  return (
    <SafeAreaInsetsContext value={{ top: 24, bottom: 0, left: 0, right: 0 }}>
      <DialDetailScreenView navigation={navigation} screenProps={useScreenProps()} />
    </SafeAreaInsetsContext>
  );
}

it('scrolls back to the top when the user taps a suggested watch face', async () => {
  const { watchFaces } = await createWatchFaces(FIRST_MODEL_WATCH, { slot: '[1, "0"]' });
  const [dialItem, ...relatedFaces] = [120, 121, 122].map((id) =>
    toStoreFace(createFaceRecord(id), FIRST_MODEL_WATCH.pid, testDynamics),
  );
  navigation.setParams({ watchFaces, dialItem, relatedFaces });
  render(<TestScreen />);
  const getList = () =>
    screen.getByRole('button', { name: 'Face 121' }).closest('[class*="overflowY"]') as HTMLElement;
  getList().scrollTop = 300;
  expect(getList().scrollTop).toBe(300);
  fireEvent.click(screen.getByRole('button', { name: 'Face 122' }));
  expect(screen.queryByRole('button', { name: 'Face 122' })).toBeNull();
  expect(getList().scrollTop).toBe(0);
});
