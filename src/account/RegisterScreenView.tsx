/*
 * Draws the registration form from the state of a RegisterScreen model, which checks the input,
 * sends the requests and runs the countdown. The user enters an address, requests a code by mail,
 * types it in and registers. Both the keyboard's submit key in the code field and the button at
 * the end call the same model method.
 */
import { Pressable, StyleSheet } from 'react-native';
import { useScreenModel } from '../app/context/useScreenModel';
import type { ScreenComponentProps } from '../app/navigation/types';
import { Text } from '../app/widgets/Text';
import { AccountButton } from './AccountButton';
import { AccountField, EmailField, PasswordField } from './AccountField';
import { AccountScreenLayout } from './AccountScreenLayout';
import { IPHONE_PASSWORD_RULES } from './inputRules';
import { RegisterScreen } from './RegisterScreen';

export function RegisterScreenView({ navigation, screenProps }: ScreenComponentProps) {
  const [model, state] = useScreenModel(() => new RegisterScreen(navigation));
  const { strings } = screenProps.language;
  const { textTitle3, textTitle17 } = screenProps.theme.theme.textTheme;
  // Serves as button and countdown in one. While isCountDown is true, it is disabled and shows the
  // remaining seconds: 12 s after the mail was sent, the model sets time to 60 - 12, so the label
  // is "48s". A different email address ends the wait early and enables the button again.
  const requestCodeButton = (
    <Pressable
      accessibilityRole="button"
      disabled={state.isCountDown}
      onPress={model._onGetCheckCodeClick}
      style={styles.codeButton}
    >
      <Text style={state.isCountDown ? textTitle3 : textTitle17}>
        {state.isCountDown ? `${state.time}s` : strings('getCode')}
      </Text>
    </Pressable>
  );
  return (
    <AccountScreenLayout model={model} state={state}>
      <EmailField
        placeholder={strings('phoneMail')}
        value={state.account}
        onChangeText={model._onAccountChanged}
      />
      <PasswordField
        placeholder={strings('enterPassword')}
        autoComplete="new-password"
        passwordRules={IPHONE_PASSWORD_RULES}
        value={state.password}
        onChangeText={model._onPasswordChanged}
        isPasswordVisible={state.isShowPsd}
        onToggleVisibility={model._onShowPsd}
      />
      <AccountField
        placeholder={strings('enterCode')}
        keyboardType="number-pad"
        autoComplete="one-time-code"
        hasInputFilter
        value={state.code}
        onChangeText={model._onCheckCodeChanged}
        onSubmitEditing={model._onRegisterClick}
        endElement={requestCodeButton}
      />
      <AccountButton isPrimary title={strings('register')} onPress={model._onRegisterClick} />
    </AccountScreenLayout>
  );
}

/**
 * The button fills the height of the field. Its minimum width of 72 includes 40 of padding, so
 * labels up to 32 wide, such as a short countdown, all give the same button width.
 */
const styles = StyleSheet.create({
  codeButton: {
    height: '100%',
    minWidth: 72,
    paddingHorizontal: 20,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
