import { Iot } from '../../platform/native/Iot';
import { ScreenModel } from '../../platform/ScreenModel';
import { startActivity } from '../activities';
import { NEGOTIATION_FAILURES } from './failureReasons';
import { onConnectionLost } from './onConnectionLost';
import { type AwaitResponse, TransferFailure, type TransferJob } from './TransferJob';
import { IDLE_TRANSFER_STATE, type TransferResult, type TransferState } from './TransferState';
import { parseDialEvent, parseUpdateEvent, type TransferEvent } from './transferEvents';

const WAITING_PHASE_DELAY_MS = 10_000;
const RESPONSE_TIMEOUT_MS = 20_000;
/** If the watch has reported nothing for this time, the transfer has failed. */
const PROGRESS_TIMEOUT_MS = 90_000;

/** Responses of the watch to the negotiation. All others are failures. */
const ACCEPTED = '1';
const WAIT_FOR_EVENT = '11';

/**
 * Sends one file to the watch. Once it has ended, later events are ignored.
 *
 * The events don't say which file they are about. So no other transfer may start until this one has ended, even if its
 * screen has been closed.
 */
export class TransferRun extends ScreenModel<TransferState> {
  readonly resultPromise: Promise<TransferResult>;
  private resolveResult: (result: TransferResult) => void = () => {};
  private stopTimeout = () => {};

  constructor(private readonly job: TransferJob) {
    super(IDLE_TRANSFER_STATE);
    this.resultPromise = new Promise((resolve) => {
      this.resolveResult = resolve;
    });
  }

  override onMount(): void {
    this.addCleanup(startActivity('transfer'));
    this.runSteps().catch((error) =>
      this.finish(error instanceof TransferFailure ? error.reason : 'rejected'),
    );
  }

  finish(result: TransferResult): void {
    if (this.isUnmounted) return;
    this.setState(IDLE_TRANSFER_STATE);
    this.onUnmount();
    this.resolveResult(result);
  }

  /** Call this when the user leaves the screen. A transfer that has already started continues. */
  cancelUnlessStarted(): void {
    const { phase } = this.state;
    if (phase !== 'starting' && phase !== 'sending') this.finish('stopped');
  }

  private async runSteps(): Promise<void> {
    const { job } = this;
    this.setPhase('preparing');
    await this.awaitUnlessFinished(job.prepare?.());
    const isConnected = await this.awaitResponse(
      Iot.devicesManager.isDeviceConnect(job.mac).catch(() => false),
    );
    if (!isConnected) throw new TransferFailure('notConnected');
    onConnectionLost(this, job.mac, () => this.onDisconnected());

    await this.negotiateStart();
    this.setPhase('starting');
    if (job.progressEvent === 'DialEvent')
      this.listen('DialEvent', (event) => this.onTransferEvent(parseDialEvent(event)));
    else this.listen('UpdateEvent', (event) => this.onTransferEvent(parseUpdateEvent(event)));
    await this.awaitResponse(job.start(this.awaitResponse));
    this.setPhase('sending');
    this.restartTimeout(PROGRESS_TIMEOUT_MS);
  }

  /**
   * Waits until the watch is ready. It may respond at once or later with an event, e.g. after it has sent its health
   * records. That can take minutes.
   */
  private async negotiateStart(): Promise<void> {
    const { job } = this;
    this.setPhase('negotiating');
    const stopWaitingTimer = this.runAfter(WAITING_PHASE_DELAY_MS, () => this.setPhase('waiting'));
    const lateResponsePromise = new Promise<string>((resolve) => {
      this.listen('UpdateEvent', ({ category, value }) => {
        if (category === 'NegotiationEnd') resolve(String(value));
      });
    });
    // Some watches return a number instead of a string.
    const response = String(await this.awaitResponse(job.negotiate(this.awaitResponse)));
    if (response === WAIT_FOR_EVENT) {
      const lateResponse = await this.awaitUnlessFinished(lateResponsePromise);
      if (lateResponse !== ACCEPTED && !job.startsEvenIfBusy) throw new TransferFailure('busy');
    } else if (response !== ACCEPTED) {
      throw new TransferFailure(NEGOTIATION_FAILURES[response] ?? 'failed');
    }
    stopWaitingTimer();
  }

  /**
   * Waits for a step. Throws an error if the transfer has ended in the meantime, so that no further step is started.
   */
  private async awaitUnlessFinished<Result>(step: Result | Promise<Result>): Promise<Result> {
    const result = await step;
    if (this.isUnmounted) throw new TransferFailure('failed');
    return result;
  }

  /** Waits for a response, which may never arrive. */
  private readonly awaitResponse: AwaitResponse = async (responsePromise) => {
    this.restartTimeout(RESPONSE_TIMEOUT_MS);
    const response = await this.awaitUnlessFinished(responsePromise);
    this.stopTimeout();
    return response;
  };

  private onTransferEvent({ progress, result }: TransferEvent): void {
    if (progress !== undefined) this.setPhase('sending', progress);
    this.restartTimeout(PROGRESS_TIMEOUT_MS);
    if (result) this.finish(result);
  }

  /** Restarts the timeout. Any response or event shows that the watch is still there. */
  private restartTimeout(timeoutMs: number): void {
    this.stopTimeout();
    this.stopTimeout = this.runAfter(timeoutMs, () => this.finish('timedOut'));
  }

  private onDisconnected(): void {
    this.finish(this.state.phase === 'sending' ? 'connectionLost' : 'notConnected');
  }

  private setPhase(phase: TransferState['phase'], progress = this.state.progress): void {
    this.setState({ phase, progress });
  }
}
