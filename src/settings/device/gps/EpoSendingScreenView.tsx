import { StyleSheet } from 'react-native';
import { useScreenModel } from '../../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../../app/navigation/types';
import { Page } from '../../../app/widgets/Page';
import { Text } from '../../../app/widgets/Text';
import { TransferBar } from '../../../app/widgets/TransferBar';
import { EpoSendingScreen } from './EpoSendingScreen';

export function EpoSendingScreenView({ navigation, screenProps }: ScreenInput) {
  const { language, theme } = screenProps;
  const [, { progress }] = useScreenModel(() => new EpoSendingScreen(navigation));
  return (
    <Page hasHeader={false} isScrolled={false} style={styles.content}>
      <TransferBar progress={progress} />
      <Text style={theme.theme.textTheme.loadingTitle}>{language.strings('epo_progress')}</Text>
    </Page>
  );
}

EpoSendingScreenView.navigationOptions = (): ScreenOptions => ({ header: false });

const styles = StyleSheet.create({
  content: { justifyContent: 'center', alignItems: 'center', paddingHorizontal: 40, gap: 20 },
});
