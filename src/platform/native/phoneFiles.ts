export interface ZippedLog {
  zipPath: string;
  zipName: string;
}

/** Operations on files and images, and uploads by the native module. */
export interface PhoneFileOperations {
  /** Compresses a file or a folder. Resolves to its path and name on iOS, and to the path on Android. */
  gzipCompressFile(path: string): Promise<string | ZippedLog>;
  gzipCompressUploadInfo(body: object, head: object): Promise<unknown>;
  /** Returns the text of the QR code in an image. */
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

/** Encrypts and decrypts personal values. Only the native module has the key. */
export interface PhoneCipherOperations {
  aesEncrypt(text: string): Promise<string>;
  aesDecrypt(encryptedText: string): Promise<string>;
}

/** Access to other services that receive the user's workouts. */
export interface PhoneAuthorizationOperations {
  /** Returns the authorization code, or null if the user declined. */
  stravaAuth(): Promise<string | null>;
  /** Returns the stored authorization code, encrypted. */
  getStravaCode(): Promise<string | null>;
  deleteStravaCode(): Promise<unknown>;
  refreshStravaToken(): Promise<unknown>;
  initAppleHealth(): Promise<unknown>;
}
