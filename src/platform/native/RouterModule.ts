/** Leaves the app for a page of the system. */
export interface RouterModule {
  launchHome(): void;
  pushLocationServiceSetting(): void;
  pushOpenBluetoothSetting(): void;
  pushWifiSetting(): void;
}
