/*
 * Offers the two genders as a radio group and stores the choice as 0 or 1 in the guide's model.
 * The page keeps no state of its own: a tap updates the model, and the new values come back as
 * props that decide which option is highlighted.
 */
import { Image, type ImageSourcePropType, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Text } from '../../app/widgets/Text';
import { WINDOW_WIDTH } from '../../platform/windowSize';
import type { GuidePageProps } from './guidePageProps';

export function GenderPage({ values, model }: GuidePageProps) {
  const { theme, language } = useDynamicsContext();
  const { homeBoySelectIcon, homeBoyDefIcon, homeGirlSelectIcon, homeGirlDefIcon } = theme.theme.imageTheme;
  // Only 0 counts as male. With any other value the female option appears selected, so one of the
  // two is always highlighted.
  const isMale = values.genderData === 0;
  return (
    <View accessibilityRole="radiogroup" style={styles.page}>
      <GenderOption
        label={language.strings('firstTime_page_male')}
        image={isMale ? homeBoySelectIcon : homeBoyDefIcon}
        isSelected={isMale}
        onSelect={() => model.updateValues({ genderData: 0 })}
      />
      <GenderOption
        label={language.strings('firstTime_page_female')}
        image={isMale ? homeGirlDefIcon : homeGirlSelectIcon}
        isSelected={!isMale}
        onSelect={() => model.updateValues({ genderData: 1 })}
      />
    </View>
  );
}

interface GenderOptionProps {
  label: string;
  image: ImageSourcePropType;
  isSelected: boolean;
  onSelect: () => void;
}

/**
 * Shows the selection in the size of the image, in the colour of the label and, for screen
 * readers, in aria-checked.
 */
function GenderOption({ label, image, isSelected, onSelect }: GenderOptionProps) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  // On a window 360 wide, the selected image is 120 wide and the other one 108. Neither may exceed
  // the frame, which is a third of the window.
  const imageSize = isSelected ? WINDOW_WIDTH / 3 : WINDOW_WIDTH * 0.3;
  return (
    <Pressable accessibilityRole="radio" aria-checked={isSelected} onPress={onSelect} style={styles.gender}>
      <View style={styles.frame}>
        <Image source={image} resizeMode="contain" style={{ width: imageSize, height: imageSize }} />
      </View>
      <Text style={[textTheme.textTitle15, isSelected && { color: colorTheme.accentColor }]}>{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  page: { alignItems: 'center', gap: 12 },
  gender: { alignItems: 'center', gap: 4 },
  /** As large as the image of the selected option, so that nothing moves when the selection changes. */
  frame: {
    width: WINDOW_WIDTH / 3,
    height: WINDOW_WIDTH / 3,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
