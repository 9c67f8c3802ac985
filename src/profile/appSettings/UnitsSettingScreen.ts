import type { ScreenNavigation } from '../../app/navigation/types';
import type { LoginInfo } from '../../cloud/loginInfo';
import { DataCache, type UnitProps } from '../../platform/DataCache';
import { ScreenModel } from '../../platform/ScreenModel';
import { saveUnits } from './saveUnits';

export interface UnitsSettingParams {
  loginInfo?: LoginInfo;
}

declare module '../../app/navigation/types' {
  interface Routes {
    unitsSettingScreen: UnitsSettingParams;
  }
}

interface UnitsSettingState {
  /**
   * The units that the user selected here. They stay selected until the screen is reopened, even if the cloud rejects
   * them.
   */
  units: UnitProps;
  showLoadingDialog: boolean;
}

export class UnitsSettingScreen extends ScreenModel<UnitsSettingState> {
  constructor(private readonly navigation: ScreenNavigation<UnitsSettingParams>) {
    super({ units: DataCache.getInstance().unitProps, showLoadingDialog: false });
  }

  readonly changeUnits = async (changedUnits: Partial<UnitProps>): Promise<void> => {
    this.setState({ units: { ...this.state.units, ...changedUnits }, showLoadingDialog: true });
    await saveUnits(this.navigation.params.loginInfo, changedUnits);
    this.setState({ showLoadingDialog: false });
  };
}
