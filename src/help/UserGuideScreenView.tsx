import type { ScreenInput, ScreenOptions } from '../app/navigation/types';
import { PageLoading } from '../app/widgets/PageLoading';
import { WebPage } from '../app/widgets/WebPage';
import { inLookOf } from '../app/widgets/webAddresses';
import type { LoginInfo } from '../cloud/loginInfo';
import { SUPPORT_GUIDE_URL, WEBSITE_GUIDE_URL } from '../cloud/UrlUtils';
import { WatchAppearanceType } from '../device/enumerations';

interface UserGuideParams {
  loginInfo?: LoginInfo;
  /** The watch's model. */
  pid: string;
}

declare module '../app/navigation/types' {
  interface Routes {
    userGuideScreen: UserGuideParams;
  }
}

/** How the watch is used, from the maker's web site. */
export function UserGuideScreenView({ navigation, screenProps }: ScreenInput<UserGuideParams>) {
  const { themeId, theme } = screenProps.theme;
  const { backGroundColor } = theme.colorTheme;
  const isSecondModel = navigation.params.pid === WatchAppearanceType.square2;
  return (
    <WebPage
      isPlain
      url={inLookOf(themeId, isSecondModel ? WEBSITE_GUIDE_URL : SUPPORT_GUIDE_URL)}
      loading={<PageLoading />}
      backgroundColor={backGroundColor}
    />
  );
}

UserGuideScreenView.navigationOptions = ({ screenProps }: ScreenInput<UserGuideParams>): ScreenOptions => ({
  title: screenProps.language.strings('userguide'),
});
