import type { ScreenNavigation } from '../../../app/navigation/types';
import { runWithLoading } from '../../../app/widgets/runWithLoading';
import { getErrorMessage } from '../../../app/widgets/showError';
import type { SportTypeOrderItem } from '../../../cloud/access/VmMotionMonitoringAccess';
import { callCloud } from '../../../cloud/callCloud';
import type { LoginInfo } from '../../../cloud/loginInfo';
import { VmWatchFetchAccess } from '../../../cloud/VmWatchFetchAccess';
import { SportTagType } from '../../../device/sportTypes';
import { WatchSportTypeUtil } from '../../../device/WatchSportTypeUtil';
import { ScreenModel } from '../../../platform/ScreenModel';

export interface QuickCardSportItem {
  /** Of the sport and of its name's text. */
  key: string;
  name: string;
  /** The sport's code on the watch. */
  sportId: number;
}

export interface QuickCardCommonSportParams {
  selectSportCallback?: (sport: QuickCardSportItem) => void;
  loginInfo: LoginInfo;
}

declare module '../../../app/navigation/types' {
  interface Routes {
    quickCardCommonSport: QuickCardCommonSportParams;
  }
}

interface QuickCardCommonSportState {
  sportDataList: readonly QuickCardSportItem[];
  loading: boolean;
  /** Why there are none. */
  errorMessage?: string;
}

/** Lets the user choose among his common sports the one that a card is to show. */
export class QuickCardCommonSportScreen extends ScreenModel<QuickCardCommonSportState> {
  constructor(private readonly navigation: ScreenNavigation<QuickCardCommonSportParams>) {
    super({ sportDataList: [], loading: true });
  }

  override onMount(): void {
    void this._onGetCommonSportList();
  }

  _onClickSport = (sport: QuickCardSportItem): void => {
    if (!this.navigation.isFocused()) return;
    this.navigation.params.selectSportCallback?.(sport);
    this.navigation.pop();
  };

  private async _onGetCommonSportList(): Promise<void> {
    const requestSports = () =>
      callCloud(new VmWatchFetchAccess()._onGetSportsListSequence, {}, createSportItems);
    try {
      this.setState({ sportDataList: await runWithLoading(this, requestSports) });
    } catch (failure) {
      this.setState({ errorMessage: getErrorMessage(failure) });
    }
  }
}

/** Until the user has chosen some, the common sports are the built-in ones, here as on their own screen. */
function createSportItems(order: readonly SportTypeOrderItem[]): QuickCardSportItem[] {
  const sportTypeUtil = new WatchSportTypeUtil();
  const defaultSports = sportTypeUtil
    ._onGetDefaultSports()
    .map((sportType) => ({ sportType, sportTypeName: '' }));
  return (order.length > 0 ? order : defaultSports).map(({ sportType, sportTypeName = '' }) => {
    const key = sportType.toLowerCase();
    // To the watch, a sport without a code is any sport.
    return {
      key,
      name: sportTypeName,
      sportId: Number(sportTypeUtil._getSportBleType(key) ?? SportTagType.all),
    };
  });
}
