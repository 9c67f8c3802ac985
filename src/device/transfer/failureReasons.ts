/** The reasons why a transfer can fail, with the translation keys of their error messages. */
export const TRANSFER_FAILURE_KEYS = {
  downloadFailed: 'dial_download_failed',
  /** The cloud couldn't save that the user has the file. */
  notSavedInCloud: 'network_error',
  notConnected: 'connect_device_tip',
  busy: 'device_gallery_error',
  batteryLow: 'device_gallery_low',
  fileMissing: 'file_not_found',
  wrongLength: 'device_gallery_length',
  rejected: 'dial_download_failed',
  /** The watch is connected but doesn't respond. */
  timedOut: 'requestTimeout',
  /** The watch has cancelled the transfer. */
  failed: 'dia_failed',
  /** The watch was disconnected during the transfer. */
  connectionLost: 'switch_dia_error',
} as const;

export type TransferFailureReason = keyof typeof TRANSFER_FAILURE_KEYS;

export const NEGOTIATION_FAILURES: Readonly<Record<string, TransferFailureReason | undefined>> = {
  '10': 'busy',
  '12': 'batteryLow',
};
