import { Image, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';
import { SignWithApple } from '../platform/externalSignIn';
import { AccountButton } from './AccountButton';
import type { LoginScreen } from './LoginScreen';

/** Only Apple's own fonts have the sign as a letter. */
const appleLogo = require('../../res/image/login/icon_apple_logo.png');

interface AppleButtonProps {
  model: LoginScreen;
  /** The user has accepted the agreement. */
  isAgreementAccepted: boolean;
}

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
