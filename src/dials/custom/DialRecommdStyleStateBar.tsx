/*
 * Shows one cell for each time style of the watch model and reports the index of the tapped one.
 * The table from `getTimeStyles` decides how many cells there are, and the icon pairs are looked
 * up by the same index. The component keeps no selection of its own, so the highlight moves only
 * when the caller passes a new `index`.
 */
import { Image, Pressable, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import { WINDOW_WIDTH } from '../../platform/windowSize';
import { OptionGroup } from './OptionGroup';
import { getTimeStyles } from './styleTables';

interface DialRecommdStyleStateBarProps {
  pid: string;
  index: number;
  onSuccessBlock: (index: number) => void;
}

/** Shows the styles in which the watch can display the time. */
export function DialRecommdStyleStateBar({ pid, index, onSuccessBlock }: DialRecommdStyleStateBarProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme: images } = theme.theme;
  // Each pair holds the normal icon first and the selected one second, which the lookup with 0 or
  // 1 below relies on. The pairs must follow the order of the styles in the table.
  const iconPairs = [
    [images.deviceDialWatchTextStyleIcon1, images.deviceDialWatchSelectTextStyleIcon1],
    [images.deviceDialWatchTextStyleIcon2, images.deviceDialWatchSelectTextStyleIcon2],
    [images.deviceDialWatchTextStyleIcon3, images.deviceDialWatchSelectTextStyleIcon3],
    [images.deviceDialWatchTextStyleIcon4, images.deviceDialWatchSelectTextStyleIcon4],
    [images.deviceDialWatchTextStyleIcon5, images.deviceDialWatchSelectTextStyleIcon5],
  ];
  const title = language.strings('dial_style');
  return (
    <OptionGroup title={title} gap={12}>
      {getTimeStyles(pid).map((style, styleIndex) => {
        const isSelected = styleIndex === index;
        // This is the size of the icon in its cell, while the previews use `showWidth` and
        // `showHeight`. Width and height also form the key of the cell, so two styles of one model
        // must not share both.
        const { width: iconWidth, height } = style;
        return (
          <Pressable
            key={`${iconWidth} ${height}`}
            accessibilityRole="radio"
            accessibilityLabel={`${title} ${styleIndex + 1}`}
            aria-checked={isSelected}
            onPress={() => onSuccessBlock(styleIndex)}
            style={[
              styles.cell,
              isSecondWatchModel(pid) ? styles.round : styles.rectangular,
              { borderColor: isSelected ? colorTheme.accentColor : colorTheme.buttonBackgroundColor },
            ]}
          >
            <Image
              source={iconPairs[styleIndex]?.[isSelected ? 1 : 0]}
              resizeMode="contain"
              style={{ width: iconWidth, height }}
            />
          </Pressable>
        );
      })}
    </OptionGroup>
  );
}

/**
 * The cells scale with the window. At a width of 400, a rectangular cell is 84 by 100 and a round
 * one 100 by 100 with a radius of 50, which is half its side and so makes a circle.
 */
const styles = StyleSheet.create({
  // The background is black, because the icons are white.
  cell: { backgroundColor: '#000000', borderWidth: 2, alignItems: 'center', justifyContent: 'center' },
  rectangular: { width: 0.21 * WINDOW_WIDTH, height: 0.25 * WINDOW_WIDTH, borderRadius: 25 },
  round: { width: 0.25 * WINDOW_WIDTH, height: 0.25 * WINDOW_WIDTH, borderRadius: 0.125 * WINDOW_WIDTH },
});
