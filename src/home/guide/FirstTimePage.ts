/*
 * Keeps the answers of the guide and its one error text in a single screen state. The page bodies
 * change the answers through updateValues or the two unit methods, which end in updateValues as
 * well. The frame around the pages calls validatePage before it moves on and clearError when the
 * page changes.
 */
import { Strings } from '../../i18n/lookup';
import { ScreenModel } from '../../platform/ScreenModel';
import type { LengthUnit, WeightUnit } from '../../platform/units';
import {
  changeLengthUnit,
  changeWeightUnit,
  createDefaultGuideValues,
  isHeightPlausible,
  type SelectInfoData,
} from './selectInfoData';

interface FirstTimeState {
  selectInfoData: SelectInfoData;
  errorText: string;
}

/**
 * Counts from 0 and must match the place of HeightPage in the pages array of FirstTimePageView, or
 * the height check runs on another page.
 */
const HEIGHT_PAGE_INDEX = 3;

/** Holds the values that the user enters in the profile guide. */
export class FirstTimePage extends ScreenModel<FirstTimeState> {
  constructor() {
    super({ selectInfoData: createDefaultGuideValues(), errorText: '' });
  }

  /**
   * Fields that are left out keep their current values. Being an arrow property, it keeps its
   * model when passed as a callback.
   */
  readonly updateValues = (changedValues: Partial<SelectInfoData>): void => {
    this.setState({ selectInfoData: { ...this.state.selectInfoData, ...changedValues } });
  };

  readonly selectLengthUnit = (unit: LengthUnit): void =>
    this.updateValues(changeLengthUnit(this.state.selectInfoData, unit));

  readonly selectWeightUnit = (unit: WeightUnit): void =>
    this.updateValues(changeWeightUnit(this.state.selectInfoData, unit));

  /** Returns whether the values of a page are valid, and shows an error if they aren't. */
  validatePage(pageIndex: number): boolean {
    const isPlausible = pageIndex !== HEIGHT_PAGE_INDEX || isHeightPlausible(this.state.selectInfoData);
    this.setState({ errorText: isPlausible ? '' : Strings('height_setting_tip') });
    return isPlausible;
  }

  clearError(): void {
    this.setState({ errorText: '' });
  }
}
