import { Image, type ImageSourcePropType, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Text } from '../../app/widgets/Text';
import { width } from '../../platform/windowSize';
import type { GuidePageProps } from './guidePage';

export function GenderPage({ info, model }: GuidePageProps) {
  const { theme, language } = useDynamicsContext();
  const { homeBoySelectIcon, homeBoyDefIcon, homeGirlSelectIcon, homeGirlDefIcon } = theme.theme.imageTheme;
  const isMale = info.genderData === 0;
  return (
    <View accessibilityRole="radiogroup" style={styles.page}>
      <Gender
        label={language.strings('firstTime_page_male')}
        picture={isMale ? homeBoySelectIcon : homeBoyDefIcon}
        isChosen={isMale}
        onChoose={() => model.select({ genderData: 0 })}
      />
      <Gender
        label={language.strings('firstTime_page_female')}
        picture={isMale ? homeGirlDefIcon : homeGirlSelectIcon}
        isChosen={!isMale}
        onChoose={() => model.select({ genderData: 1 })}
      />
    </View>
  );
}

interface GenderProps {
  label: string;
  picture: ImageSourcePropType;
  isChosen: boolean;
  onChoose: () => void;
}

function Gender({ label, picture, isChosen, onChoose }: GenderProps) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  const size = isChosen ? width / 3 : width * 0.3;
  return (
    <Pressable accessibilityRole="radio" aria-checked={isChosen} onPress={onChoose} style={styles.gender}>
      <View style={styles.frame}>
        <Image source={picture} resizeMode="contain" style={{ width: size, height: size }} />
      </View>
      <Text style={[textTheme.textTitle15, isChosen && { color: colorTheme.accentColor }]}>{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  page: { alignItems: 'center', gap: 12 },
  gender: { alignItems: 'center', gap: 4 },
  /** As large as the larger picture, so that nothing moves at a choice. */
  frame: { width: width / 3, height: width / 3, alignItems: 'center', justifyContent: 'center' },
});
