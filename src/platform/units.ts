/**
 * Numbers the user's unit choices, with 0 for metric or 24-hour.
 */
export enum LengthUnit {
  CM_KM = 0,
  IN_MI = 1,
}

export enum WeightUnit {
  Kg = 0,
  Ib = 1,
}

export enum TempUnit {
  Celsius = 0,
  Fehrenheit = 1,
}

export enum HourTimeUnit {
  HourTime24 = 0,
  HourTime12 = 1,
}
