import { StyleSheet, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { useScreenModel } from '../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../app/navigation/types';
import { PageLoading } from '../app/widgets/PageLoading';
import { WebPage } from '../app/widgets/WebPage';
import { inLookOf } from '../app/widgets/webAddresses';
import { type ServiceParams, ServiceScreen } from './ServiceScreen';

export function ServiceScreenView({ navigation, screenProps }: ScreenInput<ServiceParams>) {
  const [model, { url }] = useScreenModel(() => new ServiceScreen(navigation));
  const { themeId, theme } = screenProps.theme;
  const { webViewBackgroundColor } = theme.colorTheme;
  return (
    <SafeAreaView
      edges={['left', 'right', 'bottom']}
      style={[styles.screen, { backgroundColor: webViewBackgroundColor }]}
    >
      <View style={[styles.screen, model.isPackaged && styles.margin]}>
        {url ? (
          <WebPage
            url={inLookOf(themeId, url)}
            isPackaged={model.isPackaged}
            loading={<PageLoading />}
            backgroundColor={webViewBackgroundColor}
          />
        ) : null}
      </View>
    </SafeAreaView>
  );
}

ServiceScreenView.navigationOptions = ({ navigation }: ScreenInput<ServiceParams>): ScreenOptions => ({
  title: navigation.getParam('title', ''),
  gestureEnabled: false,
});

const styles = StyleSheet.create({
  screen: { flex: 1 },
  margin: { marginHorizontal: 20 },
});
