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
    // If the cloud has rejected the change, these are the previous units.
    this.setState({ units: DataCache.getInstance().unitProps, showLoadingDialog: false });
  };
}
