/** Why a file didn't reach the watch, and the key of the text that tells the user. */
export const TRANSFER_FAILURE_KEYS = {
  downloadFailed: 'dial_download_failed',
  /** The cloud did not note that the user has the file. */
  notSavedInCloud: 'network_error',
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

export type TransferFailureReason = keyof typeof TRANSFER_FAILURE_KEYS;

export const NEGOTIATION_FAILURES: Readonly<Record<string, TransferFailureReason | undefined>> = {
  '10': 'busy',
  '12': 'batteryLow',
};
