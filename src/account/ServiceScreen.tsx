/*
 * Shows either a page from a URL in the navigation parameters or the licence page that is packaged
 * with the app. The model holds the URL, and the component renders a web page only while that URL
 * is not empty. A web URL is there from the start, whereas the packaged one arrives after the
 * model has opened. Leaving clears the URL before the screen is popped.
 */
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { useScreenModel } from '../app/context/useScreenModel';
import type { ScreenInput, ScreenNavigation, ScreenOptions } from '../app/navigation/types';
import { ThemeType } from '../app/theme/enumerations';
import { WebPage } from '../app/widgets/WebPage';
import { onBackKey } from '../platform/backKey';
import { ScreenModel } from '../platform/ScreenModel';
import { licencePage } from './licencePage';

const LICENCES = 3;

interface ServiceState {
  /** Empty while there is nothing to show. */
  url: string;
}

/** A page to read: the two legal ones of the web site, or the licences that came with the app. */
class ServiceModel extends ScreenModel<ServiceState> {
  readonly isPackaged: boolean;

  /**
   * The page type is kept in a local constant first, because "this" can't be used before super()
   * has run, and the initial state already depends on it.
   */
  constructor(private readonly navigation: ScreenNavigation) {
    const isPackaged = navigation.getParam('type') === LICENCES;
    super({ url: isPackaged ? '' : navigation.getParam('url', '') });
    this.isPackaged = isPackaged;
  }

  /**
   * Hands _editBack to the navigation parameters and to the back key, so that both ways out remove
   * the page first. If the packaged page can't be located, the screen closes by the same path
   * instead of staying empty.
   */
  override open(): void {
    this.navigation.setParams({ back: this._editBack });
    const backKey = onBackKey(() => {
      this._editBack();
      return true;
    });
    this.untilClosed(() => backKey.remove());
    if (this.isPackaged) licencePage().then((url) => this.setState({ url }), this._editBack);
  }

  /** The page goes first: on some phones it would stay in sight while the screen slides away. */
  _editBack = (): void => {
    this.setState({ url: '' });
    this.navigation.pop();
  };
}

export function ServiceScreen({ navigation, screenProps }: ScreenInput) {
  const [model, { url }] = useScreenModel(() => new ServiceModel(navigation));
  const { themeId, theme } = screenProps.theme;
  const { backGroundColor, webViewBackgroundColor, accentColor } = theme.colorTheme;
  // Only the packaged page gets the theme through the URL fragment: in the dark theme, "page.html"
  // becomes "page.html#dark". A website URL stays as it was passed in.
  const look = model.isPackaged && themeId === ThemeType.dark ? '#dark' : '';
  const loading = (
    <View style={[StyleSheet.absoluteFill, styles.loading, { backgroundColor: backGroundColor }]}>
      <ActivityIndicator size={50} color={accentColor} />
    </View>
  );
  // The outer view has the background colour of the web page, so the safe-area edges, the side
  // margins of the packaged page and the time without a URL don't show another colour.
  return (
    <SafeAreaView
      edges={['left', 'right', 'bottom']}
      style={[styles.screen, { backgroundColor: webViewBackgroundColor }]}
    >
      <View style={[styles.screen, model.isPackaged && styles.margin]}>
        {url ? (
          <WebPage
            url={url + look}
            isPackaged={model.isPackaged}
            loading={loading}
            backgroundColor={webViewBackgroundColor}
          />
        ) : null}
      </View>
    </SafeAreaView>
  );
}

// The title comes from whoever opens the screen and falls back to an empty one. The swipe back is
// off, because it would not go through _editBack.
ServiceScreen.navigationOptions = ({ navigation }: ScreenInput): ScreenOptions => ({
  title: navigation.getParam('title', ''),
  gestureEnabled: false,
});

const styles = StyleSheet.create({
  screen: { flex: 1 },
  margin: { marginHorizontal: 20 },
  loading: { alignItems: 'center', justifyContent: 'center' },
});
