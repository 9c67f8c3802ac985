import { StyleSheet, View } from 'react-native';
import { addTrailingSpace } from '../../i18n/rightToLeft';
import { useDynamicsContext } from '../context/dynamics';
import { LinkText } from './LinkText';
import { Text } from './Text';

export interface UserAgreementViewProps {
  /** Called when the user taps the link to the privacy statement. */
  onCancelClick?: () => void;
  /** Called when the user taps the link to the user agreement. */
  onConfirmClick?: () => void;
}

/** Shows what the user agrees to, with links to both documents. */
export function UserAgreementView({ onCancelClick, onConfirmClick }: UserAgreementViewProps) {
  const { theme, language } = useDynamicsContext();
  const { textTitle1, dialogTextTitle14 } = theme.theme.textTheme;
  const { strings } = language;
  return (
    <View style={styles.view}>
      <Text>
        <Text style={textTitle1}>{`${strings('protocol_dialog_content_2')}\n\n`}</Text>
        <Text style={dialogTextTitle14}>{addTrailingSpace(strings('protocol_agree_prefix'))}</Text>
        <LinkText onPress={onCancelClick}>{strings('privacyStatement')}</LinkText>
        <Text style={dialogTextTitle14}>{` ${addTrailingSpace(strings('and'))}`}</Text>
        <LinkText onPress={onConfirmClick}>{strings('userAgreement')}</LinkText>
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  view: { paddingTop: 12 },
});
