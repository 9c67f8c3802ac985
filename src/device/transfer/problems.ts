/** Why a file didn't reach the watch, and the key of the text that tells the user. */
export const TRANSFER_PROBLEMS = {
  downloadFailed: 'dial_download_failed',
  /** The cloud did not note that the user has the file. */
  notRecorded: 'network_error',
  notConnected: 'connect_device_tip',
  busy: 'device_gallery_error',
  batteryLow: 'device_gallery_low',
  fileMissing: 'file_not_found',
  wrongLength: 'device_gallery_length',
  refused: 'dial_download_failed',
  /** The watch is there and says nothing. */
  noAnswer: 'requestTimeout',
  /** The watch gave up. */
  failed: 'dia_failed',
  /** The link broke while the file was on its way. */
  linkLost: 'switch_dia_error',
} as const;

export type TransferProblem = keyof typeof TRANSFER_PROBLEMS;

export const NEGOTIATION_PROBLEMS: Readonly<Record<string, TransferProblem | undefined>> = {
  '10': 'busy',
  '12': 'batteryLow',
};
