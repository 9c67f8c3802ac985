/*
 * Draws the login form from the state of a LoginScreen model and keeps no state of its own. The
 * fields show the model's values, and edits and presses go back to it through its callbacks, so
 * checks and requests belong in the model and not here. Texts, images and styles come from the
 * screen's language and theme. The same state also decides whether one of the dialogs about an
 * ended session covers the form.
 */
import { Image, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';
import { useScreenModel } from '../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../app/navigation/types';
import { AccountCommonDialog } from '../app/widgets/AccountCommonDialog';
import { Text } from '../app/widgets/Text';
import { phone } from '../platform/phone';
import { AccountButton } from './AccountButton';
import { EmailField, PasswordField } from './AccountField';
import { AccountScreenLayout } from './AccountScreenLayout';
import { AppleButton } from './AppleButton';
import { LoginScreen, type LoginState } from './LoginScreen';

export function LoginScreenView({ navigation, screenProps }: ScreenComponentProps) {
  // The whole model is kept next to its state because the layout and the Apple button take the
  // model itself, not just single callbacks.
  const [model, state] = useScreenModel(() => new LoginScreen(navigation));
  const { strings } = screenProps.language;
  const { imageTheme, textTheme } = screenProps.theme.theme;
  return (
    <AccountScreenLayout model={model} state={state} hasHeader={false}>
      <EmailField
        placeholder={strings('email_login')}
        value={state.account}
        onChangeText={model._onAccountChanged}
      />
      <PasswordField
        placeholder={strings('password_login')}
        autoComplete="current-password"
        value={state.password}
        onChangeText={model._onPasswordChanged}
        onSubmitEditing={model._onLoginClick}
        isPasswordVisible={state.isShowPsd}
        onToggleVisibility={model._onShowPsd}
      />
      <AccountButton isPrimary title={strings('login')} onPress={model._onLoginClick} />
      <View style={styles.links}>
        <Text
          accessibilityRole="link"
          style={[textTheme.textTitle1, styles.link]}
          onPress={model._forgotPsdClick}
        >
          {strings('getBack_password')}
        </Text>
        <Text
          accessibilityRole="link"
          style={[textTheme.textTitle1, styles.link]}
          onPress={model._registerClick}
        >
          {strings('register')}
        </Text>
      </View>
      {phone.os === 'ios' && <AppleButton model={model} isAgreementAccepted={state.isCheckProtocol} />}
      <AccountButton
        icon={<Image source={imageTheme.loginGoogleIcon} style={styles.icon} />}
        title={strings('login_google')}
        onPress={model._onGoogleSignIn}
      />
      <SessionEndDialogs state={state} onClose={model.closeDialog} />
    </AccountScreenLayout>
  );
}

// Hides the navigator's header, in line with hasHeader={false} on the layout. The swipe back is
// off as well, so a gesture can't take the user from here to the screen before.
LoginScreenView.navigationOptions = (): ScreenOptions => ({ header: false, gestureEnabled: false });

/**
 * The type of onClose is taken from the model, so a change to the parameters of closeDialog shows
 * up here as a type error.
 */
interface SessionEndDialogsProps {
  state: LoginState;
  onClose: LoginScreen['closeDialog'];
}

/** Explains why the previous session has ended. */
function SessionEndDialogs({ state, onClose }: SessionEndDialogsProps) {
  // Theme and language come from the context here, so the caller only has to pass the login state
  // and the close callback.
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { strings } = language;
  const backgroundStyle = { backgroundColor: colorTheme.viewBackgroundColor };
  // Pairs the state flag of a dialog with the key of its title. The flag name does three jobs
  // below: it is the React key, it selects the visibility in the state, and it tells onClose which
  // dialog to close. "as const" keeps the names as literal types, without which
  // state[visibilityKey] would not type-check. Another dialog of this kind needs a boolean in
  // LoginState and a pair here.
  const dialogs = [
    ['loginOutDialogVisible', 'account_login_another'],
    ['loginPsdDialogVisible', 'psd_change'],
  ] as const;
  // Both dialogs are always rendered and differ only in flag and title. If loginPsdDialogVisible
  // is true, the second one shows "psd_change", and its button calls
  // onClose('loginPsdDialogVisible'), which leaves the other flag alone.
  return dialogs.map(([visibilityKey, titleKey]) => (
    <AccountCommonDialog
      key={visibilityKey}
      visible={state[visibilityKey]}
      title={strings(titleKey)}
      singleButton
      positiveButtonTitle={strings('imagePiker_permissionOk')}
      dialogStyle={backgroundStyle}
      titleStyle={textTheme.dialogTextTitle13}
      positiveButtonStyle={backgroundStyle}
      positiveButtonTitleStyle={[textTheme.dialogTextTitle12, { color: colorTheme.accentColor }]}
      onPositiveButtonPress={() => onClose(visibilityKey)}
    />
  ));
}

/**
 * The links share a row, but wrap onto a second line when long translations don't fit. The
 * vertical padding of a link adds 15 above and below its text, which gives the finger a larger
 * target.
 */
const styles = StyleSheet.create({
  links: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    columnGap: 12,
    paddingVertical: 6,
    paddingHorizontal: 12,
  },
  link: { paddingVertical: 15 },
  icon: { width: 24, height: 24 },
});
