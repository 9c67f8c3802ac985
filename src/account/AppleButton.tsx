import { Image, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';
import { SignWithApple } from '../platform/signIn';
import { AccountButton } from './AccountButton';
import type { LoginScreen } from './LoginScreen';

/** Only Apple's own fonts have the sign as a letter. */
const appleLogo = require('../../res/image/login/icon_apple_logo.png');

interface AppleButtonProps {
  model: LoginScreen;
  /** The user has accepted the agreement. */
  isReady: boolean;
}

export function AppleButton({ model, isReady }: AppleButtonProps) {
  const { theme, language } = useDynamicsContext();
  if (isReady && SignWithApple) {
    return (
      <SignWithApple style={styles.native} onClick={(event) => model.onAppleAnswer(event.nativeEvent)} />
    );
  }
  const { color } = theme.theme.textTheme.flatListItemTitle;
  return (
    <AccountButton
      icon={<Image source={appleLogo} tintColor={color} style={styles.icon} />}
      title={language.strings('login_apple')}
      onPress={isReady ? model._onAppleSignIn : undefined}
    />
  );
}

const styles = StyleSheet.create({
  native: { height: 52, marginTop: 12 },
  icon: { width: 24, height: 24 },
});
