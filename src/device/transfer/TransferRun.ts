import { backgroundClock } from '../../platform/clock';
import { Iot } from '../../platform/native/Iot';
import { ScreenModel } from '../../platform/ScreenModel';
import { startActivity } from '../activities';
import { NEGOTIATION_FAILURES } from './failureReasons';
import { onConnectionLost } from './onConnectionLost';
import { type AwaitReply, TransferFailure, type TransferJob } from './TransferJob';
import { IDLE_TRANSFER_STATE, type TransferResult, type TransferState } from './TransferState';
import { parseDialEvent, parseUpdateEvent, type TransferReport } from './transferReports';

const WAITING_PHASE_DELAY_MS = 10_000;
const REPLY_TIMEOUT_MS = 20_000;
/** A watch that has told nothing for so long takes nothing any more. */
const PROGRESS_TIMEOUT_MS = 90_000;

/**
 * One file on its way to the watch. It ends once, and then nothing that comes late counts. The events of a watch don't
 * say which file they mean: until this one has ended, also behind a page that is gone, no other may begin.
 */
export class TransferRun extends ScreenModel<TransferState> {
  readonly resultPromise: Promise<TransferResult>;
  private resolveResult: (result: TransferResult) => void = () => {};
  private stopTimeout = () => {};

  constructor(private readonly job: TransferJob) {
    super(IDLE_TRANSFER_STATE, backgroundClock);
    this.resultPromise = new Promise((resolve) => {
      this.resolveResult = resolve;
    });
  }

  override onMount(): void {
    this.addCleanup(startActivity('transfer'));
    this.runSteps().catch((error) =>
      this.finish(error instanceof TransferFailure ? error.reason : 'refused'),
    );
  }

  finish(result: TransferResult): void {
    if (this.isUnmounted) return;
    this.setState(IDLE_TRANSFER_STATE);
    this.onUnmount();
    this.resolveResult(result);
  }

  /** The user turns to something else. What the watch takes already arrives all the same. */
  cancelUnlessStarted(): void {
    const { phase } = this.state;
    if (phase !== 'starting' && phase !== 'sending') this.finish('stopped');
  }

  private async runSteps(): Promise<void> {
    const { job } = this;
    this.setPhase('preparing');
    await this.awaitUnlessFinished(job.prepare?.());
    const isConnected = await this.awaitReply(Iot.devicesManager.isDeviceConnect(job.mac).catch(() => false));
    if (!isConnected) throw new TransferFailure('notConnected');
    onConnectionLost(this, job.mac, () => this.onDisconnected());

    await this.negotiateStart();
    this.setPhase('starting');
    if (job.progressEvent === 'DialEvent')
      this.listen('DialEvent', (event) => this.onReport(parseDialEvent(event)));
    else this.listen('UpdateEvent', (event) => this.onReport(parseUpdateEvent(event)));
    await this.awaitReply(job.start(this.awaitReply));
    this.setPhase('sending');
    this.restartTimeout(PROGRESS_TIMEOUT_MS);
  }

  /** The watch may answer at once, or later by an event: as long as it hands over records, which takes minutes. */
  private async negotiateStart(): Promise<void> {
    const { job } = this;
    this.setPhase('negotiating');
    const stopWaitingTimer = this.runAfter(WAITING_PHASE_DELAY_MS, () => this.setPhase('waiting'));
    const lateReplyPromise = new Promise<string>((resolve) => {
      this.listen('UpdateEvent', ({ category, value }) => {
        if (category === 'NegotiationEnd') resolve(String(value));
      });
    });
    // Some watches answer by a number.
    const reply = String(await this.awaitReply(job.negotiate(this.awaitReply)));
    if (reply === '11') {
      const value = await this.awaitUnlessFinished(lateReplyPromise);
      if (value !== '1' && !job.startsEvenIfBusy) throw new TransferFailure('busy');
    } else if (reply !== '1') {
      throw new TransferFailure(NEGOTIATION_FAILURES[reply] ?? 'failed');
    }
    stopWaitingTimer();
  }

  /** After the end, no further step is taken. */
  private async awaitUnlessFinished<Result>(step: Result | Promise<Result>): Promise<Result> {
    const result = await step;
    if (this.isUnmounted) throw new TransferFailure('failed');
    return result;
  }

  /** What the watch is asked: it may never answer. */
  private readonly awaitReply: AwaitReply = async (request) => {
    this.restartTimeout(REPLY_TIMEOUT_MS);
    const reply = await this.awaitUnlessFinished(request);
    this.stopTimeout();
    return reply;
  };

  private onReport({ progress, result }: TransferReport): void {
    if (progress !== undefined) this.setPhase('sending', progress);
    this.restartTimeout(PROGRESS_TIMEOUT_MS);
    if (result) this.finish(result);
  }

  /** Whatever comes first, an answer or a report, shows that the watch is listening. */
  private restartTimeout(timeoutMs: number): void {
    this.stopTimeout();
    this.stopTimeout = this.runAfter(timeoutMs, () => this.finish('noAnswer'));
  }

  private onDisconnected(): void {
    this.finish(this.state.phase === 'sending' ? 'linkLost' : 'notConnected');
  }

  private setPhase(phase: TransferState['phase'], progress = this.state.progress): void {
    this.setState({ phase, progress });
  }
}
