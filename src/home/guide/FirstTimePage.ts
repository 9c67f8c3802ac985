import { Strings } from '../../i18n/lookup';
import { ScreenModel } from '../../platform/ScreenModel';
import type { LengthUnit, WeightUnit } from '../../platform/units';
import {
  changeLengthUnit,
  changeWeightUnit,
  createDefaultValues,
  isHeightPlausible,
  type SelectInfoData,
} from './selectInfoData';

interface FirstTimeState {
  selectInfoData: SelectInfoData;
  errorText: string;
}

const HEIGHT_PAGE_INDEX = 3;

/** Keeps what is entered on the pages of the guide. */
export class FirstTimePage extends ScreenModel<FirstTimeState> {
  constructor() {
    super({ selectInfoData: createDefaultValues(), errorText: '' });
  }

  readonly updateValues = (changedValues: Partial<SelectInfoData>): void => {
    this.setState({ selectInfoData: { ...this.state.selectInfoData, ...changedValues } });
  };

  readonly selectLengthUnit = (unit: LengthUnit): void =>
    this.updateValues(changeLengthUnit(this.state.selectInfoData, unit));

  readonly selectWeightUnit = (unit: WeightUnit): void =>
    this.updateValues(changeWeightUnit(this.state.selectInfoData, unit));

  /** Whether the guide may go on from this page; if not, the user is told why. */
  validatePage(page: number): boolean {
    const isPlausible = page !== HEIGHT_PAGE_INDEX || isHeightPlausible(this.state.selectInfoData);
    this.setState({ errorText: isPlausible ? '' : Strings('height_setting_tip') });
    return isPlausible;
  }

  clearError(): void {
    this.setState({ errorText: '' });
  }
}
