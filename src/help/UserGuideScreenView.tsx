/*
 * Shows one of two web guides inside the app, chosen by the watch model in the route parameters.
 * The theme is added to the address before it goes to `WebPage`, which also gets the theme's
 * background colour and an element to show while loading.
 */
import type { ScreenComponentProps, ScreenOptions } from '../app/navigation/types';
import { PageLoading } from '../app/widgets/PageLoading';
import { WebPage } from '../app/widgets/WebPage';
import { addThemeToUrl } from '../app/widgets/webUrls';
import type { LoginInfo } from '../cloud/loginInfo';
import { SUPPORT_GUIDE_URL, WEBSITE_GUIDE_URL } from '../cloud/UrlUtils';
import { isSecondWatchModel } from '../device/isSecondWatchModel';

interface UserGuideParams {
  loginInfo?: LoginInfo;
  /** The watch model. */
  pid: string;
}

declare module '../app/navigation/types' {
  interface Routes {
    userGuideScreen: UserGuideParams;
  }
}

/** Shows the user guide on the manufacturer's website. */
export function UserGuideScreenView({ navigation, screenProps }: ScreenComponentProps<UserGuideParams>) {
  const { themeId, theme } = screenProps.theme;
  const { backGroundColor } = theme.colorTheme;
  // A `pid` that `isSecondWatchModel` doesn't accept leads to the support guide, so an unknown
  // model still gets a guide.
  return (
    <WebPage
      hasFixedEdges
      url={addThemeToUrl(
        themeId,
        isSecondWatchModel(navigation.params.pid) ? WEBSITE_GUIDE_URL : SUPPORT_GUIDE_URL,
      )}
      loadingElement={<PageLoading />}
      backgroundColor={backGroundColor}
    />
  );
}

UserGuideScreenView.navigationOptions = ({
  screenProps,
}: ScreenComponentProps<UserGuideParams>): ScreenOptions => ({
  title: screenProps.language.strings('userguide'),
});
