import type { Binder } from './Binder';
import { bluetoothOff } from './failures';
import type { Simulation } from './Simulation';
import { ADAPTER_OFF, ADAPTER_ON } from './WatchLinks';

/** The phone's own Bluetooth settings. */
export class Radio {
  constructor(
    private readonly simulation: Simulation,
    private readonly binder: Binder,
  ) {}

  switch(isOn: boolean): void {
    const { phone, links, around } = this.simulation;
    if (isOn === phone.value.isBluetoothOn) return;
    phone.change({ isBluetoothOn: isOn });
    const [address = ''] = links.macs;
    if (!isOn) {
      this.binder.cancelAll(bluetoothOff());
      links.closeAll();
    }
    around.emit('BlueToothEvent', { stateCode: isOn ? ADAPTER_ON : ADAPTER_OFF, address });
  }

  /** Forgets the watches that no longer know the phone: only then can they be paired anew. */
  forgetBrokenPairings(): void {
    const { phone, watches } = this.simulation;
    const knowsPhone = (mac: string) =>
      watches.some((watch) => watch.mac === mac && watch.state.value.isPaired);
    phone.change({ pairedWatches: phone.value.pairedWatches.filter(knowsPhone) });
  }
}
