/*
 * Renders the page whose URL the ServiceScreen model provides, and nothing but the background
 * while that URL is empty. This happens before the bundled licence page has been located and again
 * when the user leaves, since the model clears the URL before it pops the screen.
 */
import { StyleSheet, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { useScreenModel } from '../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../app/navigation/types';
import { PageLoading } from '../app/widgets/PageLoading';
import { WebPage } from '../app/widgets/WebPage';
import { addThemeToUrl } from '../app/widgets/webUrls';
import { type ServiceParams, ServiceScreen } from './ServiceScreen';

export function ServiceScreenView({ navigation, screenProps }: ScreenComponentProps<ServiceParams>) {
  // The model is needed beside the URL because isBundledPage is a fixed property of it and not
  // part of the state.
  const [model, { url }] = useScreenModel(() => new ServiceScreen(navigation));
  const { themeId, theme } = screenProps.theme;
  const { webViewBackgroundColor } = theme.colorTheme;
  return (
    <SafeAreaView
      edges={['left', 'right', 'bottom']}
      style={[styles.screen, { backgroundColor: webViewBackgroundColor }]}
    >
      <View style={[styles.screen, model.isBundledPage && styles.margin]}>
        {url ? (
          <WebPage
            url={addThemeToUrl(themeId, url)}
            isBundled={model.isBundledPage}
            loadingElement={<PageLoading />}
            backgroundColor={webViewBackgroundColor}
          />
        ) : null}
      </View>
    </SafeAreaView>
  );
}

// Reads the title straight from the navigation parameters, as the model isn't available to this
// static function. The swipe back is disabled because it would bypass the model's _editBack.
ServiceScreenView.navigationOptions = ({
  navigation,
}: ScreenComponentProps<ServiceParams>): ScreenOptions => ({
  title: navigation.getParam('title', ''),
  gestureEnabled: false,
});

const styles = StyleSheet.create({
  screen: { flex: 1 },
  margin: { marginHorizontal: 20 },
});
