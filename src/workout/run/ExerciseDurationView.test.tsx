/*
 * Checks which position the recording screen gives the map to follow, before the map is first
 * opened and over three openings. The map widget is replaced by a stub that keeps its latest
 * props, location events supply the movement, and fake timers drive the screen's clocks. The steps
 * build on one another, since each expectation depends on the positions sent before it.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { renderScreen } from '../../app/navigation/screenTesting';
import type { MapViewProps } from '../../app/widgets/map/mapProps';
import { LOGIN_INFO } from '../../device/testing';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { systemServices } from '../../platform/systemServices';
import { SetTargetType } from '../SetTargetType';
import { ExerciseDurationView } from './ExerciseDurationView';

let mockMapProps: MapViewProps | undefined;

// Jest moves this call above the imports. The factory may refer to mockMapProps only because the
// name starts with mock, and the variable is written when the stub renders, not when the factory
// runs.
jest.mock('../../app/widgets/map/MapView', () => ({
  MapView: (props: MapViewProps) => {
    mockMapProps = props;
    return null;
  },
}));

const params = {
  selectSport: { title: 'Outdoor run', key: '02' },
  topSelectIndex: 1,
  sceneSelectType: 0,
  isIndoor: 'outdoor' as const,
  loginInfo: LOGIN_INFO,
  findVoice: false,
  voiceBroadcast: false,
  topSelectType: SetTargetType.noTarget,
  distanceValue: '',
  timValue: '',
  caloryValue: '',
};

const moveTo = (mLatitude: number) =>
  act(async () => {
    const location = JSON.stringify({ mLatitude, mLongitude: 1, timeStamp: 0, mAccuracy: 6 });
    appEvents.emit('LocationEvent', { location, sportTimes: 1, steps: 0 });
  });
/**
 * The title is inside the panel, so the click bubbles up to the panel's press handler.
 */
const openMap = () => fireEvent.click(screen.getByText('Outdoor run'));
const closeMap = () => fireEvent.click(screen.getByRole('button', { name: /Gps/ }));

it('centers the map on the user each time it is opened, and does not move it afterwards', async () => {
  jest.useFakeTimers();
  // The cloud never responds.
  jest.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation();
  jest
    .spyOn(systemServices, 'requestPermissions')
    .mockImplementation(async (names) => Object.fromEntries(names.map((name) => [name, 'granted'])));
  jest.spyOn(Iot.appManager, 'startOrStop').mockResolvedValue(undefined);
  jest.spyOn(Iot.appManager, 'getCurrentLocation').mockResolvedValue(null);
  renderScreen(ExerciseDurationView, params);
  await act(() => jest.advanceTimersByTimeAsync(4000));
  const wrongStart = 52;
  await moveTo(wrongStart);
  expect(mockMapProps?.followedPosition).toMatchObject({ latitude: wrongStart });
  await moveTo(50.999);
  await act(() => jest.advanceTimersByTimeAsync(10_000));
  await moveTo(51);
  // The map has not been opened yet, so this is still the start point: 52 after the first event,
  // now 50.999, and not the latest 51.
  expect(mockMapProps?.followedPosition).toMatchObject({ latitude: 50.999 });
  await moveTo(51.01);
  openMap();
  const firstPosition = mockMapProps?.followedPosition;
  expect(firstPosition).toMatchObject({ latitude: 51.01, longitude: 1 });
  await moveTo(51.02);
  // Compares identity, because even an equal copy would move the map.
  expect(mockMapProps?.followedPosition).toBe(firstPosition);
  const position = { latitude: 51.02 };
  expect(mockMapProps).toMatchObject({
    markers: [{ type: 'start' }, { type: 'position', position }],
    isMovable: true,
    isCovered: false,
  });
  expect(mockMapProps?.route?.at(-1)).toMatchObject(position);
  closeMap();
  openMap();
  const secondPosition = mockMapProps?.followedPosition;
  expect(secondPosition).toMatchObject({ latitude: 51.02, longitude: 1 });
  closeMap();
  openMap();
  // The map only moves if it gets a new object.
  expect(mockMapProps?.followedPosition).toEqual(secondPosition);
  expect(mockMapProps?.followedPosition).not.toBe(secondPosition);
});
