/*
 * Renders the crop overlay and compares the size of its SVG shade with the window. The overlay
 * itself renders nothing in its place, so an `OverlayHost` beside it has to show the content.
 */
import { render, screen } from '@testing-library/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { WINDOW_HEIGHT, WINDOW_WIDTH } from '../../../platform/windowSize';
import { OverlayHost } from '../overlay/OverlayHost';
import { CropOverlay } from './CropOverlay';

it('darkens the image with a shade that is as large as the window, because iPhones need memory for all of it', () => {
  const image = { uri: 'photo.jpg', width: 400, height: 300 };
  render(
    <SafeAreaInsetsContext value={{ top: 0, bottom: 0, left: 0, right: 0 }}>
      <OverlayHost />
      <CropOverlay
        image={image}
        targetSize={{ width: 200, height: 200 }}
        onCrop={() => {}}
        onCancel={() => {}}
      />
    </SafeAreaInsetsContext>,
  );
  const cropArea = screen.getByTestId('crop');
  const shade = cropArea.querySelector('svg');
  // The component rounds the size up, so this comparison relies on a window size in whole numbers.
  expect([shade?.getAttribute('width'), shade?.getAttribute('height')].map(Number)).toEqual([
    WINDOW_WIDTH,
    WINDOW_HEIGHT,
  ]);
});
