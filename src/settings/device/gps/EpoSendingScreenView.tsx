/*
 * Draws the transfer progress from the model's state, with a text below it. It offers no control
 * of its own: the model starts the transfer on mounting and closes the screen through the
 * navigation passed to it.
 */
import { StyleSheet } from 'react-native';
import { useScreenModel } from '../../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../../app/navigation/types';
import { Page } from '../../../app/widgets/Page';
import { Text } from '../../../app/widgets/Text';
import { TransferProgressBar } from '../../../app/widgets/TransferProgressBar';
import { EpoSendingScreen } from './EpoSendingScreen';

export function EpoSendingScreenView({ navigation, screenProps }: ScreenComponentProps) {
  const { language, theme } = screenProps;
  const [, { progress }] = useScreenModel(() => new EpoSendingScreen(navigation));
  return (
    <Page hasHeader={false} isScrollable={false} style={styles.content}>
      <TransferProgressBar progress={progress} />
      <Text style={theme.theme.textTheme.loadingTitle}>{language.strings('epo_progress')}</Text>
    </Page>
  );
}

// Hides the navigation header, in line with `hasHeader={false}` on the page.
EpoSendingScreenView.navigationOptions = (): ScreenOptions => ({ header: false });

const styles = StyleSheet.create({
  content: { justifyContent: 'center', alignItems: 'center', paddingHorizontal: 40, gap: 20 },
});
