/** The types of periods that statistics can be shown for. */
export enum DateType {
  dateType_all = 0,
  dateType_year = 1,
  dateType_month = 2,
  dateType_day = 3,
  dateType_week = 4,
}
