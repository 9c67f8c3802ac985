import type { SimulatedWatch } from '../watch/SimulatedWatch';
import { CancellableTask } from './CancellableTask';
import type { SimulationEnvironment } from './environment';
import { createNotConnectedFailure } from './failures';

const FIRST_EVENT_DELAY_MS = 2000;
const EVENT_INTERVAL_MS = 60_000;

const CONNECTION_LOST_CODE = 3;
export const BLUETOOTH_OFF_CODE = 10;
export const BLUETOOTH_ON_CODE = 12;

/**
 * The connections between the phone and its watches. Each one has a task for the operations that need it. The task is
 * cancelled when the connection ends.
 */
export class WatchConnections {
  private readonly connectionsByMac = new Map<string, { watch: SimulatedWatch; task: CancellableTask }>();

  constructor(private readonly environment: SimulationEnvironment) {}

  /** MAC addresses of the connected watches, the latest first. */
  get connectedMacs(): string[] {
    return [...this.connectionsByMac.keys()].reverse();
  }

  isConnected(mac: string): boolean {
    return mac === '' ? this.connectionsByMac.size > 0 : this.connectionsByMac.has(mac.toLowerCase());
  }

  connect(watch: SimulatedWatch): void {
    const isNewConnection = !this.connectionsByMac.has(watch.mac);
    if (isNewConnection)
      this.connectionsByMac.set(watch.mac, { watch, task: new CancellableTask(this.environment.clock) });
    this.environment.emit('ConnectEvent', { mac: watch.mac, connected: true });
    // This fails when the connection ends.
    if (isNewConnection) this.emitWatchEvents(watch).catch(() => undefined);
  }

  disconnect(mac: string): void {
    const connection = this.connectionsByMac.get(mac.toLowerCase());
    if (!connection) return;
    this.connectionsByMac.delete(mac.toLowerCase());
    connection.task.cancel(createNotConnectedFailure());
    this.environment.emit('ConnectEvent', { mac: mac.toLowerCase(), connected: false });
  }

  /** Simulates that the connection is lost. */
  loseConnection(mac: string): void {
    if (!this.isConnected(mac)) return;
    this.disconnect(mac);
    this.environment.emit('BlueToothEvent', { stateCode: CONNECTION_LOST_CODE, address: mac });
  }

  disconnectAll(): void {
    for (const mac of this.connectedMacs) this.disconnect(mac);
  }

  /** Returns the connected watch with this MAC address, or the latest one if `mac` is empty. */
  getConnectedWatch(mac = ''): SimulatedWatch {
    const connection = this.connectionsByMac.get(mac.toLowerCase() || (this.connectedMacs[0] ?? ''));
    if (!connection) throw createNotConnectedFailure();
    return connection.watch;
  }

  getConnectionTask(watch: SimulatedWatch): CancellableTask {
    const connection = this.connectionsByMac.get(watch.mac);
    if (!connection) throw createNotConnectedFailure();
    return connection.task;
  }

  /** Sends the serial number of a connected watch, and then its battery level and heart rate at regular intervals. */
  private async emitWatchEvents(watch: SimulatedWatch): Promise<void> {
    const { emit } = this.environment;
    const task = this.getConnectionTask(watch);
    await task.wait(FIRST_EVENT_DELAY_MS);
    const { serialNumber } = watch.info;
    if (serialNumber) emit('DeviceBaseEvent', { category: 'SerialNumber', result: serialNumber });
    for (; ; await task.wait(EVENT_INTERVAL_MS)) {
      watch.createRecordsUntilNow();
      emit('DeviceBaseEvent', watch.getBatteryEvent());
      emit('DeviceBaseEvent', { category: 'currentHeart', value: watch.getHeartRateData() });
    }
  }
}
