import { Strings } from '../../i18n/lookup';
import { ScreenModel } from '../../platform/ScreenModel';
import type { LengthUnit, WeightUnit } from '../../platform/units';
import {
  isHeightPlausible,
  type SelectInfoData,
  startInfo,
  withLengthUnit,
  withWeightUnit,
} from './selectInfo';

interface FirstTimeState {
  selectInfoData: SelectInfoData;
  errorText: string;
}

const heightPage = 3;

/** Keeps what is entered on the pages of the guide. */
export class FirstTimePage extends ScreenModel<FirstTimeState> {
  constructor() {
    super({ selectInfoData: startInfo(), errorText: '' });
  }

  readonly select = (change: Partial<SelectInfoData>): void => {
    this.setState({ selectInfoData: { ...this.state.selectInfoData, ...change } });
  };

  readonly selectLengthUnit = (unit: LengthUnit): void =>
    this.select(withLengthUnit(this.state.selectInfoData, unit));

  readonly selectWeightUnit = (unit: WeightUnit): void =>
    this.select(withWeightUnit(this.state.selectInfoData, unit));

  /** Whether the guide may go on from this page; if not, the user is told why. */
  canLeave(page: number): boolean {
    const isPlausible = page !== heightPage || isHeightPlausible(this.state.selectInfoData);
    this.setState({ errorText: isPlausible ? '' : Strings('height_setting_tip') });
    return isPlausible;
  }

  clearError(): void {
    this.setState({ errorText: '' });
  }
}
