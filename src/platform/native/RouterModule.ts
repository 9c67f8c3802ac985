/** Opens system settings and the home screen. */
export interface RouterModule {
  launchHome(): void;
  pushLocationServiceSetting(): void;
  pushOpenBluetoothSetting(): void;
  pushWifiSetting(): void;
}
