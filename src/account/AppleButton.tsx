import { Image, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';
import { SignWithApple } from '../platform/externalSignIn';
import { AccountButton } from './AccountButton';
import type { LoginScreen } from './LoginScreen';

/** An image, because only Apple's fonts contain the logo as a character. */
const appleLogo = require('../../res/image/login/icon_apple_logo.png');

interface AppleButtonProps {
  model: LoginScreen;
  isAgreementAccepted: boolean;
}

/**
 * Uses Apple's native button if there is one. It reacts to a tap at once, so it's shown only after the agreement has
 * been accepted.
 */
export function AppleButton({ model, isAgreementAccepted }: AppleButtonProps) {
  const { theme, language } = useDynamicsContext();
  if (isAgreementAccepted && SignWithApple) {
    return (
      <SignWithApple
        style={styles.nativeButton}
        onClick={(event) => model.onAppleResult(event.nativeEvent)}
      />
    );
  }
  const { color } = theme.theme.textTheme.flatListItemTitle;
  return (
    <AccountButton
      icon={<Image source={appleLogo} tintColor={color} style={styles.icon} />}
      title={language.strings('login_apple')}
      onPress={isAgreementAccepted ? model._onAppleSignIn : undefined}
    />
  );
}

const styles = StyleSheet.create({
  nativeButton: { height: 52, marginTop: 12 },
  icon: { width: 24, height: 24 },
});
