import type { ScreenNavigation } from '../../../app/navigation/types';
import { runWithLoading } from '../../../app/widgets/runWithLoading';
import { showError } from '../../../app/widgets/showError';
import type { SportTypeOrderItem } from '../../../cloud/access/VmMotionMonitoringAccess';
import { requestCommonSports } from '../../../cloud/commonSportsRequests';
import type { LoginInfo } from '../../../cloud/loginInfo';
import { SportTagType } from '../../../device/sportTypes';
import { WatchSportTypeUtil } from '../../../device/WatchSportTypeUtil';
import { ScreenModel } from '../../../platform/ScreenModel';

export interface QuickCardSportItem {
  /** Key of the sport, and of the translation of its name. */
  key: string;
  name: string;
  /** Code of the sport on the watch. */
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
  /** Whether the sports couldn't be loaded. */
  hasFailed: boolean;
}

/** Lets the user select which of their common sports a card shows. */
export class QuickCardCommonSportScreen extends ScreenModel<QuickCardCommonSportState> {
  constructor(private readonly navigation: ScreenNavigation<QuickCardCommonSportParams>) {
    super({ sportDataList: [], loading: true, hasFailed: false });
  }

  override onMount(): void {
    void this._onGetCommonSportList();
  }

  /** Returns a sport to the previous screen and closes this one. */
  _onClickSport = (sport: QuickCardSportItem): void => {
    if (!this.navigation.isFocused()) return;
    this.navigation.params.selectSportCallback?.(sport);
    this.navigation.pop();
  };

  /** Loads the common sports of the user from the cloud. */
  readonly _onGetCommonSportList = async (): Promise<void> => {
    this.setState({ hasFailed: false });
    try {
      const sportDataList = await runWithLoading(this, () => requestCommonSports(createSportItems));
      this.setState({ sportDataList });
    } catch (failure) {
      this.setState({ hasFailed: true });
      if (!this.isUnmounted) showError(failure);
    }
  };
}

/**
 * Returns the user's common sports, or the default ones if the user hasn't selected any. The screen for common sports
 * does the same.
 */
function createSportItems(sports: readonly SportTypeOrderItem[]): QuickCardSportItem[] {
  const sportTypeUtil = new WatchSportTypeUtil();
  const defaultSports = sportTypeUtil
    ._onGetDefaultSports()
    .map((sportType) => ({ sportType, sportTypeName: '' }));
  return (sports.length > 0 ? sports : defaultSports).map(({ sportType, sportTypeName = '' }) => {
    const key = sportType.toLowerCase();
    // The watch treats a sport without a code as "all sports".
    return {
      key,
      name: sportTypeName,
      sportId: Number(sportTypeUtil._getSportBleType(key) ?? SportTagType.all),
    };
  });
}
