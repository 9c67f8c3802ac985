import { DeviceEvents } from '../../src/device/enumerations';
import type { SimulatedWatch } from '../watch/SimulatedWatch';
import { notConnected } from './failures';
import type { Simulation } from './Simulation';
import { Task } from './Task';

const LINK_LOST = 3;
export const ADAPTER_OFF = 10;
export const ADAPTER_ON = 12;

/** The radio links that stand, the oldest first. Work that needs a link runs in it and ends with it. */
export class WatchLinks {
  private readonly links = new Map<string, Task>();

  constructor(private readonly simulation: Simulation) {}

  get macs(): string[] {
    return [...this.links.keys()];
  }

  isOpen(mac: string): boolean {
    return mac === '' ? this.links.size > 0 : this.links.has(mac.toLowerCase());
  }

  open(mac: string): void {
    if (!this.links.has(mac)) this.links.set(mac, new Task(this.simulation.around.clock));
    this.simulation.around.emit(DeviceEvents.connect_event, { mac, connected: true });
  }

  close(mac: string): void {
    const link = this.links.get(mac.toLowerCase());
    if (!link) return;
    this.links.delete(mac.toLowerCase());
    link.breakOff(notConnected());
    this.simulation.around.emit(DeviceEvents.connect_event, { mac: mac.toLowerCase(), connected: false });
  }

  /** The link breaks although nobody asked for it. */
  lose(mac: string): void {
    if (!this.isOpen(mac)) return;
    this.close(mac);
    this.simulation.around.emit(DeviceEvents.bluetooth_event, { stateCode: LINK_LOST, address: mac });
  }

  closeAll(): void {
    for (const mac of this.macs) this.close(mac);
  }

  /** The watch that a command is for; without a name, the one that is connected. */
  watch(mac: string): SimulatedWatch {
    const name = (mac || this.macs[0]) ?? '';
    const watch = this.isOpen(name) ? this.simulation.watchNamed(name) : undefined;
    if (!watch) throw notConnected();
    return watch;
  }

  link(watch: SimulatedWatch): Task {
    const link = this.links.get(watch.mac);
    if (!link) throw notConnected();
    return link;
  }
}
