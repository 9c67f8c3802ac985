import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';
import { LINK_LINE_HEIGHT, LinkText } from '../app/widgets/LinkText';
import { RadioButtonAbout } from '../app/widgets/RadioButtonAbout';
import { Text } from '../app/widgets/Text';
import { addTrailingSpace } from '../i18n/rightToLeft';

interface AgreementLineProps {
  isChecked: boolean;
  onToggle: () => void;
  onPrivacyPress: () => void;
  onAgreementPress: () => void;
}

/** Languages in which the verb of the sentence ("I accept …") comes after the links. */
const VERB_LAST_LANGUAGES = ['hi', 'ko'];

/**
 * The checkbox for the agreement, with links to both legal pages. The account screens send nothing until it is ticked.
 */
export function AgreementLine({ isChecked, onToggle, onPrivacyPress, onAgreementPress }: AgreementLineProps) {
  const { theme, language } = useDynamicsContext();
  const { strings, languageId } = language;
  const isVerbLast = VERB_LAST_LANGUAGES.includes(languageId);
  return (
    <View style={styles.line}>
      <View style={styles.checkbox}>
        <RadioButtonAbout
          isChecked={isChecked}
          identifier="LoginCheckBox"
          accessibilityLabel={strings('checkAgreement')}
          onPress={onToggle}
        />
      </View>
      <Text style={[theme.theme.textTheme.textTitle3, styles.sentence]}>
        {!isVerbLast && addTrailingSpace(strings('comfirmRegulation'))}
        {languageId === 'hi' && 'मैं '}
        <LinkText onPress={onPrivacyPress}>{strings('privacyStatement')}</LinkText>
        {` ${addTrailingSpace(strings('and'))}`}
        <LinkText onPress={onAgreementPress}>{strings('userAgreement')}</LinkText>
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
  // Centers the checkbox on the first line of the text.
  checkbox: { height: LINK_LINE_HEIGHT, justifyContent: 'center' },
  sentence: { flexShrink: 1, lineHeight: LINK_LINE_HEIGHT },
});
