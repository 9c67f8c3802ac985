export interface ZippedLog {
  zipPath: string;
  zipName: string;
}

/** Files, pictures and what the phone sends by itself. */
export interface PhoneFileOperations {
  /** iOS resolves path and name, Android the path. */
  gzipCompressFile(path: string): Promise<string | ZippedLog>;
  gzipCompressUploadInfo(body: object, head: object): Promise<unknown>;
  /** The QR text in a picked picture. */
  decodeImage(image: unknown): Promise<string>;
  exportFile(path: string): Promise<unknown>;
  uploadImage(
    headers: object,
    localPath: string,
    contentType: string,
    uploadUrl: string,
    token: string,
  ): Promise<boolean>;
}

/** Personal values, enciphered under a key that only the native side holds. */
export interface PhoneCipherOperations {
  aesEncrypt(text: string): Promise<string>;
  aesDecrypt(cipherText: string): Promise<string>;
}

/** Other services that get the user's workouts. */
export interface PhoneAuthorizationOperations {
  /** The authorisation code, null when the user did not authorise. */
  stravaAuth(): Promise<string | null>;
  /** The stored code, enciphered. */
  getStravaCode(): Promise<string | null>;
  deleteStravaCode(): Promise<unknown>;
  refreshStravaToken(): Promise<unknown>;
  initAppleHealth(): Promise<unknown>;
}
