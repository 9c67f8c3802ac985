/*
 * Saves a changed unit and remembers it in the state until `saveUnits` has finished, so that the
 * view can show the new selection and a loading indicator meanwhile.
 */
import type { ScreenNavigation } from '../../app/navigation/types';
import type { LoginInfo } from '../../cloud/loginInfo';
import type { UnitProps } from '../../platform/DataCache';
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
  /** The change that is being saved. */
  pendingUnits: Partial<UnitProps> | undefined;
}

export class UnitsSettingScreen extends ScreenModel<UnitsSettingState> {
  constructor(private readonly navigation: ScreenNavigation<UnitsSettingParams>) {
    super({ pendingUnits: undefined });
  }

  /**
   * Takes only the units that change, for example just `weightUnitType`. The change is published
   * before saving starts and cleared when it is done.
   */
  readonly changeUnits = async (pendingUnits: Partial<UnitProps>): Promise<void> => {
    this.setState({ pendingUnits });
    await saveUnits(this.navigation.params.loginInfo, pendingUnits);
    this.setState({ pendingUnits: undefined });
  };
}
