export interface GpsPoint {
  timeStamp: string;
  latitude: number;
  longitude: number;
}

/** Values of a workout as text. The text is empty if a value isn't available. */
export interface WorkoutSummary {
  distanceKm: string;
  calorie: string;
  totalSportTime: string;
}

/** Operations for workouts that are recorded with the phone and shown on the watch. */
export interface WatchWorkoutOperations {
  /**
   * Sends the state of the workout: "02" start, "03" pause, "04" resume, "05" end. Resolves to the watch's status in
   * hexadecimal digits.
   */
  checkSportLinkage(sportKey: string, state: string, mac: string): Promise<string>;
  listerSportData(mac: string): Promise<unknown>;
  startSendGpsToDevice(point: GpsPoint, mac: string): Promise<unknown>;
  syncSportDataToNotify(summary: WorkoutSummary, mac: string): Promise<unknown>;
  initSpeechUtility(): Promise<unknown>;
  startSpeak(text: string): Promise<unknown>;
  stopSpeak(): Promise<unknown>;
}
