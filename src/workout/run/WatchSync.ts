import { ConnectDevicePresence, ConnectState, isSameWatch } from '../../device/ConnectDevicePresence';
import type { ConnectPresenceEvent, SportLinkDataEvent } from '../../platform/eventPayloads';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import type { MeasurementMerger } from './MeasurementMerger';
import type { WorkoutModel } from './WorkoutModel';
import { formatWatchSpeed } from './workoutCalculations';
import { hasEnded } from './workoutStatus';

const Command = { start: '02', pause: '03', resume: '04', end: '05' } as const;
const WATCH_JOINED_RESPONSE = { android: '0282', ios: '82' } as const;

/** If the watch is disconnected for longer than this, the workout ends. */
const MAX_DISCONNECTED_MS = 5 * 60 * 1000;

const ignoreFailure = () => {};

export interface WorkoutCallbacks {
  pause(): void;
  resume(): void;
  end(): void;
  /** Called if the watch doesn't reconnect in time. */
  onWatchLost(): void;
}

/**
 * Connects a workout with the watch. The watch sends its measurements, receives commands such as pause, and its buttons
 * control the workout.
 */
export class WatchSync {
  readonly heartRates: number[] = [];
  /** MAC address of the watch that takes part in the workout. Empty if there is none. */
  private joinedWatchMac = '';
  private cancelWatchLostTimer: (() => void) | undefined;

  constructor(
    private readonly workoutModel: WorkoutModel,
    private readonly measurementMerger: MeasurementMerger,
    private readonly callbacks: WorkoutCallbacks,
  ) {}

  addListeners(): void {
    this.workoutModel.listen('SportLinkDataEvent', (event) => this.onWatchEvent(event));
    this.workoutModel.listen('ConnectPresenceEvent', (event) => this.onConnectionChange(event));
  }

  async start(): Promise<void> {
    const { workoutModel } = this;
    const mac = ConnectDevicePresence.getInstance().currentMac;
    const response = await this.sendCommand(Command.start, mac);
    if (response !== WATCH_JOINED_RESPONSE[phone.os] || hasEnded(workoutModel.state.status)) return;
    this.joinedWatchMac = mac;
    if (phone.os === 'ios') Iot.devicesManager.listerSportData(mac).catch(ignoreFailure);
    workoutModel.setState({ isSportLink: true });
    if (!workoutModel.isRunning) this.pause();
  }

  pause(): void {
    void this.sendIfWatchJoined(Command.pause);
  }

  resume(): void {
    void this.sendIfWatchJoined(Command.resume);
  }

  /**
   * Ends the workout on the watch. The command is sent even if no watch has joined, because the response to the start
   * command may still be on its way.
   */
  async end(): Promise<void> {
    const mac = this.joinedWatchMac || ConnectDevicePresence.getInstance().currentMac;
    await this.sendCommand(Command.end, mac);
  }

  /** Turns on the watch's automatic detection for this sport. */
  async enableSportDetection(): Promise<void> {
    const { devicesManager } = Iot;
    const isConnected = await devicesManager.isDeviceConnecting().catch(() => false);
    if (!isConnected) return;
    const { sportType } = this.workoutModel.sport;
    devicesManager.healthFunction('', 'sportDetect', true, sportType).catch(ignoreFailure);
  }

  /**
   * Sends a command to the watch if it takes part in the workout. If the watch doesn't respond, it no longer takes
   * part.
   */
  private async sendIfWatchJoined(command: string): Promise<void> {
    if (!this.workoutModel.state.isSportLink) return;
    const response = await this.sendCommand(command, this.joinedWatchMac);
    if (response) return;
    this.cancelWatchLostTimer?.();
    this.workoutModel.setState({ isSportLink: false });
  }

  private async sendCommand(command: string, mac: string): Promise<string | undefined> {
    const { key } = this.workoutModel.params.selectSport;
    const response = await Iot.devicesManager.checkSportLinkage(key, command, mac).catch(() => undefined);
    this.workoutModel.log(`the watch responds ${response} to ${command}`);
    return response;
  }

  private onWatchEvent({ sportLinkData, sportStatus, ...data }: SportLinkDataEvent): void {
    if (sportLinkData === 'data') this.onWatchData(data);
    else if (sportLinkData === 'status' && sportStatus) this.onWatchButton(sportStatus);
  }

  private onWatchButton(action: string): void {
    if (action === 'pause') this.callbacks.pause();
    else if (action === 'end') this.callbacks.end();
    else this.callbacks.resume();
  }

  private onWatchData({ heartValue = '', calorie = '', sportValue = '' }: Partial<SportLinkDataEvent>): void {
    const { workoutModel } = this;
    if (!workoutModel.state.isSportLink || hasEnded(workoutModel.state.status)) return;
    const sportFields = [0, 8, 16].map((start) => sportValue.slice(start, start + 8));
    const values = [heartValue, calorie, ...sportFields].map((hex) => Number.parseInt(hex, 16));
    if (values.some(Number.isNaN)) return;
    const [heartRate = 0, calory = 0, stepsOrRideSpeed = 0, metres = 0, paceOrSpeed = 0] = values;
    const { movement } = workoutModel.sport;
    const [totalSteps, speed] = movement === 'ride' ? [0, stepsOrRideSpeed] : [stepsOrRideSpeed, paceOrSpeed];
    const distanceKm = metres / 1000;
    if (heartRate > 0) this.heartRates.push(heartRate);
    const formattedSpeed = formatWatchSpeed(speed, movement === 'walk');
    this.measurementMerger.updateFromWatch({ distanceKm, totalSteps, calory }, formattedSpeed, heartRate);
    // An empty text doesn't replace the duration in the notification.
    const notificationData = {
      distanceKm: String(distanceKm),
      calorie: String(calory),
      totalSportTime: '',
    };
    Iot.devicesManager.syncSportDataToNotify(notificationData, this.joinedWatchMac).catch(ignoreFailure);
  }

  private onConnectionChange({ category, event }: ConnectPresenceEvent): void {
    if (category !== 'deviceConnectState' || !this.workoutModel.state.isSportLink) return;
    if (!isSameWatch(event.mac ?? '', this.joinedWatchMac)) return;
    if (event.deviceState === ConnectState.connected) {
      this.cancelWatchLostTimer?.();
      this.cancelWatchLostTimer = undefined;
    } else if (event.deviceState === ConnectState.disConnect) {
      this.cancelWatchLostTimer ??= this.workoutModel.runAfter(MAX_DISCONNECTED_MS, () =>
        this.callbacks.onWatchLost(),
      );
    }
  }
}
