/*
 * Arranges an account form on a page: a row with the logo and the app's name, the fields passed as
 * children, and a loading overlay. The overlay follows `loading` and `loadingContent` in the
 * form's state, which `runWithLoading` of the model sets and resets.
 */
import type { ReactNode } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';
import { CommonLoadingView } from '../app/widgets/CommonLoadingView';
import { Page } from '../app/widgets/Page';
import { Text } from '../app/widgets/Text';
import { height } from '../platform/windowSize';
import type { AccountForm, AccountFormState } from './AccountForm';
import { AgreementLine } from './AgreementLine';

/**
 * `model` and `state` share one type parameter, so a form can't be combined with the state of a
 * different form. The page reads what it shows from `state` and takes only handlers from `model`.
 */
interface AccountPageProps<State extends AccountFormState> {
  model: AccountForm<State>;
  state: State;
  hasHeader?: boolean;
  /** See `AgreementLine`. */
  verbLast?: readonly string[];
  children: ReactNode;
}

/** The sheet of paper for the account forms: the app's name above, the agreement at the foot. */
export function AccountPage<State extends AccountFormState>(props: AccountPageProps<State>) {
  const { model, state, hasHeader = true, verbLast = ['hi'], children } = props;
  const { colorTheme, textTheme, imageTheme } = useDynamicsContext().theme.theme;
  const agreement = (
    <AgreementLine
      isChecked={state.isCheckProtocol}
      onCheck={model._onCheckProtocol}
      onPrivacy={model._onPrivacyStatementClick}
      onAgreement={model._onUserAgreementClick}
      verbLast={verbLast}
    />
  );
  return (
    <Page hasHeader={hasHeader} foot={agreement} style={styles.content}>
      <View style={[styles.name, !hasHeader && styles.withoutHeader]}>
        <Image source={imageTheme.navLogoIcon} style={styles.logo} />
        <Text style={[textTheme.dialogTextTitle3, styles.title]}>QIV WATCH</Text>
      </View>
      {children}
      <CommonLoadingView
        show={state.loading}
        loadindText={state.loadingContent}
        indicatorColor={colorTheme.accentColor}
        textColor={textTheme.textTitle1.color}
        mustFinish
      />
    </Page>
  );
}

/**
 * The margins are calculated once, when the module is loaded, and don't follow later changes of
 * the window size. At a height of 800, the name has 40 below it and, without a header, 0.2 * 260 =
 * 52 above it. At 540 or less, the space above is 0.
 */
const styles = StyleSheet.create({
  content: {
    width: '100%',
    maxWidth: 480,
    alignSelf: 'center',
    gap: 0,
    paddingHorizontal: 24,
    paddingVertical: 8,
  },
  name: { flexDirection: 'row', alignItems: 'center', gap: 12, marginBottom: 0.05 * height },
  // The smallest phones need the room for the buttons.
  withoutHeader: { marginTop: 0.2 * Math.max(0, height - 540) },
  logo: { width: 32, height: 32 },
  // The letters stand high in their line.
  title: { paddingTop: 5 },
});
