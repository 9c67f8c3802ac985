/** Commands for the watch faces on the second watch model. */
export enum DailTypeEnum {
  COMMAND_DIAL_QUERY = 0,
  COMMAND_DIAL_ORDER = 1,
  COMMAND_DIAL_DELETE = 2,
  COMMAND_DIAL_DOWNLOAD = 3,
  COMMAND_DIAL_REPLACE = 4,
}
