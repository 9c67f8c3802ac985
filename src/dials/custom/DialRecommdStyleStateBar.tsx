import { Image, Pressable, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { width } from '../../platform/windowSize';
import { isSecondModel } from '../faces/faceRecords';
import { ChooserRow } from './ChooserRow';
import { stylesOf } from './styleTables';

interface DialRecommdStyleStateBarProps {
  pid: string;
  index: number;
  onSuccessBlock: (index: number) => void;
}

/** Offers the looks of the time that the watch can draw. */
export function DialRecommdStyleStateBar({ pid, index, onSuccessBlock }: DialRecommdStyleStateBarProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme: images } = theme.theme;
  const pictures = [
    [images.deviceDialWatchTextStyleIcon1, images.deviceDialWatchSelectTextStyleIcon1],
    [images.deviceDialWatchTextStyleIcon2, images.deviceDialWatchSelectTextStyleIcon2],
    [images.deviceDialWatchTextStyleIcon3, images.deviceDialWatchSelectTextStyleIcon3],
    [images.deviceDialWatchTextStyleIcon4, images.deviceDialWatchSelectTextStyleIcon4],
    [images.deviceDialWatchTextStyleIcon5, images.deviceDialWatchSelectTextStyleIcon5],
  ];
  const title = language.strings('dial_style');
  return (
    <ChooserRow title={title} gap={12}>
      {stylesOf(pid).map((style, number) => {
        const isSelected = number === index;
        const { width: pictureWidth, height } = style;
        return (
          <Pressable
            key={`${pictureWidth} ${height}`}
            accessibilityRole="radio"
            accessibilityLabel={`${title} ${number + 1}`}
            aria-checked={isSelected}
            onPress={() => onSuccessBlock(number)}
            style={[
              styles.cell,
              isSecondModel(pid) ? styles.round : styles.upright,
              { borderColor: isSelected ? colorTheme.accentColor : colorTheme.buttonBackgroundColor },
            ]}
          >
            <Image
              source={pictures[number]?.[isSelected ? 1 : 0]}
              resizeMode="contain"
              style={{ width: pictureWidth, height }}
            />
          </Pressable>
        );
      })}
    </ChooserRow>
  );
}

const styles = StyleSheet.create({
  // The pictures are white, as on the watch.
  cell: { backgroundColor: '#000000', borderWidth: 2, alignItems: 'center', justifyContent: 'center' },
  upright: { width: 0.21 * width, height: 0.25 * width, borderRadius: 25 },
  round: { width: 0.25 * width, height: 0.25 * width, borderRadius: 0.125 * width },
});
