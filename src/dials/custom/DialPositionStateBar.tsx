import { Image, Pressable } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { isSecondModel } from '../faces/faceRecords';
import { ChooserRow } from './ChooserRow';
import { positionPicture } from './positionPicture';
import { stylesOf } from './styleTables';

interface DialPositionStateBarProps {
  pid: string;
  styleIndex: number;
  index: number;
  onSuccessBlock: (index: number) => void;
}

/** Offers the places where the time can stand in the chosen style. */
export function DialPositionStateBar({ pid, styleIndex, index, onSuccessBlock }: DialPositionStateBarProps) {
  const { theme, language } = useDynamicsContext();
  const title = language.strings('position');
  const cell = { width: isSecondModel(pid) ? 42 : 36, height: 40 };
  return (
    <ChooserRow title={title} gap={6}>
      {stylesOf(pid)[styleIndex]?.sendPosition.map(({ index: place }, number) => {
        const isSelected = number === index;
        return (
          <Pressable
            key={place}
            accessibilityRole="radio"
            accessibilityLabel={`${title} ${number + 1}`}
            aria-checked={isSelected}
            onPress={() => onSuccessBlock(number)}
          >
            <Image
              source={positionPicture(pid, place, isSelected, theme.theme.imageTheme)}
              resizeMode="contain"
              style={cell}
            />
          </Pressable>
        );
      })}
    </ChooserRow>
  );
}
