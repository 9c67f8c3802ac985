import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';
import { LinkText, linkLineHeight } from '../app/widgets/LinkText';
import { RadioButtonAbout } from '../app/widgets/RadioButtonAbout';
import { Text } from '../app/widgets/Text';
import { addTrailingSpace } from '../i18n/rightToLeft';

interface AgreementLineProps {
  isChecked: boolean;
  onCheck: () => void;
  onPrivacy: () => void;
  onAgreement: () => void;
  /** Languages whose sentence ends with what the user does. */
  verbLast: readonly string[];
}

/** The tick mark without which no account screen sends anything, and links to what it agrees to. */
export function AgreementLine({ isChecked, onCheck, onPrivacy, onAgreement, verbLast }: AgreementLineProps) {
  const { theme, language } = useDynamicsContext();
  const { strings, languageId } = language;
  const isVerbLast = verbLast.includes(languageId);
  return (
    <View style={styles.line}>
      <View style={styles.mark}>
        <RadioButtonAbout
          isChecked={isChecked}
          identifier="LoginCheckBox"
          accessibilityLabel={strings('checkAgreement')}
          onPress={onCheck}
        />
      </View>
      <Text style={[theme.theme.textTheme.textTitle3, styles.sentence]}>
        {!isVerbLast && addTrailingSpace(strings('comfirmRegulation'))}
        {languageId === 'hi' && 'मैं '}
        <LinkText onPress={onPrivacy}>{strings('privacyStatement')}</LinkText>
        {` ${addTrailingSpace(strings('and'))}`}
        <LinkText onPress={onAgreement}>{strings('userAgreement')}</LinkText>
        {isVerbLast && ` ${strings('comfirmRegulation')}`}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  line: {
    flexDirection: 'row',
    justifyContent: 'center',
    gap: 8,
    paddingVertical: 14,
    paddingHorizontal: 20,
  },
  // The mark stands in the middle of the first line.
  mark: { height: linkLineHeight, justifyContent: 'center' },
  sentence: { flexShrink: 1, lineHeight: linkLineHeight },
});
