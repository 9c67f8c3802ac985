export interface GpsPoint {
  timeStamp: string;
  latitude: number;
  longitude: number;
}

/** Texts; the empty one while a value is not available. */
export interface WorkoutSummary {
  distanceKm: string;
  calorie: string;
  totalSportTime: string;
}

/** What a phone workout does together with the watch. */
export interface WatchWorkoutOperations {
  /** State "02" start, "03" pause, "04" resume, "05" end; resolves a hexadecimal status text. */
  checkSportLinkage(sportKey: string, state: string, mac: string): Promise<string>;
  listerSportData(mac: string): Promise<unknown>;
  startSendGpsToDevice(point: GpsPoint, mac: string): Promise<unknown>;
  syncSportDataToNotify(summary: WorkoutSummary, mac: string): Promise<unknown>;
  initSpeechUtility(): Promise<unknown>;
  startSpeak(text: string): Promise<unknown>;
  stopSpeak(): Promise<unknown>;
}
