import type { ScreenComponentProps, ScreenOptions } from '../app/navigation/types';
import { PageLoading } from '../app/widgets/PageLoading';
import { WebPage } from '../app/widgets/WebPage';
import { addThemeToUrl } from '../app/widgets/webUrls';
import type { LoginInfo } from '../cloud/loginInfo';
import { SUPPORT_GUIDE_URL, WEBSITE_GUIDE_URL } from '../cloud/UrlUtils';
import { WatchAppearanceType } from '../device/enumerations';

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
  const isSecondWatchModel = navigation.params.pid === WatchAppearanceType.square2;
  return (
    <WebPage
      hasFixedEdges
      url={addThemeToUrl(themeId, isSecondWatchModel ? WEBSITE_GUIDE_URL : SUPPORT_GUIDE_URL)}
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
