import type { SimulatedWatch } from '../watch/SimulatedWatch';
import { notConnected } from './failures';
import type { Surroundings } from './surroundings';
import { Task } from './Task';

const FIRST_REPORT = 2000;
const TIME_BETWEEN_REPORTS = 60_000;

const LINK_LOST = 3;
export const ADAPTER_OFF = 10;
export const ADAPTER_ON = 12;

/** The radio links that stand, the newest first. Work that needs a link runs in it and ends with it. */
export class WatchLinks {
  private readonly links = new Map<string, { watch: SimulatedWatch; task: Task }>();

  constructor(private readonly around: Surroundings) {}

  get macs(): string[] {
    return [...this.links.keys()].reverse();
  }

  isOpen(mac: string): boolean {
    return mac === '' ? this.links.size > 0 : this.links.has(mac.toLowerCase());
  }

  open(watch: SimulatedWatch): void {
    const isNew = !this.links.has(watch.mac);
    if (isNew) this.links.set(watch.mac, { watch, task: new Task(this.around.clock) });
    this.around.emit('ConnectEvent', { mac: watch.mac, connected: true });
    // The broken link ends this, too.
    if (isNew) this.reportLive(watch).catch(() => undefined);
  }

  close(mac: string): void {
    const link = this.links.get(mac.toLowerCase());
    if (!link) return;
    this.links.delete(mac.toLowerCase());
    link.task.breakOff(notConnected());
    this.around.emit('ConnectEvent', { mac: mac.toLowerCase(), connected: false });
  }

  /** The link breaks although nobody asked for it. */
  lose(mac: string): void {
    if (!this.isOpen(mac)) return;
    this.close(mac);
    this.around.emit('BlueToothEvent', { stateCode: LINK_LOST, address: mac });
  }

  closeAll(): void {
    for (const mac of this.macs) this.close(mac);
  }

  /** The watch that a command is for; without a name, the one that is connected. */
  watch(mac = ''): SimulatedWatch {
    const link = this.links.get(mac.toLowerCase() || (this.macs[0] ?? ''));
    if (!link) throw notConnected();
    return link.watch;
  }

  link(watch: SimulatedWatch): Task {
    const link = this.links.get(watch.mac);
    if (!link) throw notConnected();
    return link.task;
  }

  /** A connected watch tells of its battery and its wearer's heart by itself. */
  private async reportLive(watch: SimulatedWatch): Promise<void> {
    const { emit } = this.around;
    const link = this.link(watch);
    await link.wait(FIRST_REPORT);
    const { serialNumber } = watch.model;
    if (serialNumber) emit('DeviceBaseEvent', { category: 'SerialNumber', result: serialNumber });
    for (; ; await link.wait(TIME_BETWEEN_REPORTS)) {
      watch.live();
      emit('DeviceBaseEvent', watch.batteryReport());
      emit('DeviceBaseEvent', { category: 'currentHeart', value: watch.heartReport() });
    }
  }
}
