/*
 * Opens the detail screen, scrolls its list down and checks that a tap on a suggested watch face
 * shows that face from the top of the list.
 */
import { fireEvent, screen } from '@testing-library/react';
import { findElement, getScreenText, renderScreen } from '../../app/navigation/screenTesting';
import { toStoreFace } from '../faces/faceRecords';
import { createFaceRecord, createWatchFaces, FIRST_MODEL_WATCH, testDynamics } from '../testing';
import { DialDetailScreenView } from './DialDetailScreenView';

it('scrolls back to the top when the user taps a suggested watch face', async () => {
  const { watchFaces } = await createWatchFaces(FIRST_MODEL_WATCH, { slot: '[1, "0"]' });
  const [dialItem, ...relatedFaces] = [120, 121, 122].map((id) =>
    toStoreFace(createFaceRecord(id), FIRST_MODEL_WATCH.pid, testDynamics),
  );
  // The custom watch face isn't suggested.
  relatedFaces.unshift(watchFaces.state.customFace);
  renderScreen(DialDetailScreenView, { watchFaces, dialItem, relatedFaces });
  expect(getScreenText()).toMatch(/ \| You may also like \| Face 121 \| Face 122$/);
  // Looks the list up on every call. A tap gives the grid a new key and so a new DOM element,
  // while an element kept from before would still report 300.
  const getList = () => findElement('Face 121').closest('[class*="overflowY"]') as HTMLElement;
  getList().scrollTop = 300;
  // Makes sure the position was stored, so the 0 below must come from the tap.
  expect(getList().scrollTop).toBe(300);
  fireEvent.click(findElement('Face 122'));
  expect(screen.queryByLabelText('Face 122')).toBeNull();
  expect(getList().scrollTop).toBe(0);
});
