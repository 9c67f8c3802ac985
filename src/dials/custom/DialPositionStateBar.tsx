/*
 * Turns the positions of one time style into a row of radio buttons. The button's place in the
 * style's `sendPosition` list is what gets compared with `index` and reported to the caller. The
 * `index` stored in a list entry serves only as the key and for choosing the icon.
 */
import { Image, Pressable } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import { getPositionIcon } from './getPositionIcon';
import { OptionGroup } from './OptionGroup';
import { getTimeStyles } from './styleTables';

interface DialPositionStateBarProps {
  pid: string;
  /**
   * Index into the table from `getTimeStyles`. If there is no such style, the title shows without
   * options.
   */
  styleIndex: number;
  index: number;
  onSuccessBlock: (index: number) => void;
}

/** Shows the positions that the selected style offers for the time. */
export function DialPositionStateBar({ pid, styleIndex, index, onSuccessBlock }: DialPositionStateBarProps) {
  const { theme, language } = useDynamicsContext();
  const title = language.strings('position');
  const iconSize = { width: isSecondWatchModel(pid) ? 42 : 36, height: 40 };
  return (
    <OptionGroup title={title} gap={6}>
      {getTimeStyles(pid)[styleIndex]?.sendPosition.map(({ index: position }, positionIndex) => {
        // Compares places in the list, not stored positions. If the entries held the positions 2
        // and 5, an `index` of 1 would mark the one with 5.
        const isSelected = positionIndex === index;
        return (
          <Pressable
            key={position}
            accessibilityRole="radio"
            accessibilityLabel={`${title} ${positionIndex + 1}`}
            aria-checked={isSelected}
            onPress={() => onSuccessBlock(positionIndex)}
          >
            <Image
              source={getPositionIcon(pid, position, isSelected, theme.theme.imageTheme)}
              resizeMode="contain"
              style={iconSize}
            />
          </Pressable>
        );
      })}
    </OptionGroup>
  );
}
