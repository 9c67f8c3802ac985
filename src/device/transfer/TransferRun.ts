import { backgroundClock } from '../../platform/clock';
import { Iot } from '../../platform/native/Iot';
import { ScreenModel } from '../../platform/ScreenModel';
import { startActivity } from '../activities';
import { onConnectionLost } from './onConnectionLost';
import { NEGOTIATION_PROBLEMS } from './problems';
import { readDialEvent, readUpdateEvent, type TransferReport } from './reports';
import { type Ask, TransferFailure, type TransferJob } from './TransferJob';
import { NO_TRANSFER, type TransferEnd, type TransferState } from './TransferState';

const LONGEST_NEGOTIATION_MS = 10_000;
const LONGEST_ANSWER_MS = 20_000;
/** A watch that has told nothing for so long takes nothing any more. */
const LONGEST_SILENCE_MS = 90_000;

/**
 * One file on its way to the watch. It ends once, and then nothing that comes late counts. The events of a watch don't
 * say which file they mean: until this one has ended, also behind a page that is gone, no other may begin.
 */
export class TransferRun extends ScreenModel<TransferState> {
  readonly outcome: Promise<TransferEnd>;
  private tell: (end: TransferEnd) => void = () => {};
  private stopWaiting = () => {};

  constructor(private readonly job: TransferJob) {
    super(NO_TRANSFER, backgroundClock);
    this.outcome = new Promise((resolve) => {
      this.tell = resolve;
    });
  }

  override onMount(): void {
    this.addCleanup(startActivity('transfer'));
    this.takeSteps().catch((error) =>
      this.finish(error instanceof TransferFailure ? error.problem : 'refused'),
    );
  }

  finish(end: TransferEnd): void {
    if (this.isUnmounted) return;
    this.setState(NO_TRANSFER);
    this.onUnmount();
    this.tell(end);
  }

  /** The user turns to something else. What the watch takes already arrives all the same. */
  leave(): void {
    const { phase } = this.state;
    if (phase !== 'starting' && phase !== 'sending') this.finish('stopped');
  }

  private async takeSteps(): Promise<void> {
    const { job } = this;
    this.enter('preparing');
    await this.step(job.prepare?.());
    const isConnected = await this.answer(Iot.devicesManager.isDeviceConnect(job.mac).catch(() => false));
    if (!isConnected) throw new TransferFailure('notConnected');
    onConnectionLost(this, job.mac, () => this.onLinkLost());

    await this.negotiate();
    this.enter('starting');
    if (job.reports === 'DialEvent') this.listen('DialEvent', (event) => this.onReport(readDialEvent(event)));
    else this.listen('UpdateEvent', (event) => this.onReport(readUpdateEvent(event)));
    await this.answer(job.start(this.answer));
    this.enter('sending');
    this.awaitNews(LONGEST_SILENCE_MS);
  }

  /** The watch may answer at once, or later by an event: as long as it hands over records, which takes minutes. */
  private async negotiate(): Promise<void> {
    const { job } = this;
    this.enter('negotiating');
    const endPatience = this.runAfter(LONGEST_NEGOTIATION_MS, () => this.enter('waiting'));
    const lateAnswer = new Promise<string>((resolve) => {
      this.listen('UpdateEvent', ({ category, value }) => {
        if (category === 'NegotiationEnd') resolve(String(value));
      });
    });
    // Some watches answer by a number.
    const answer = String(await this.answer(job.negotiate(this.answer)));
    if (answer === '11') {
      const value = await this.step(lateAnswer);
      if (value !== '1' && !job.startsAfterAnyWait) throw new TransferFailure('busy');
    } else if (answer !== '1') {
      throw new TransferFailure(NEGOTIATION_PROBLEMS[answer] ?? 'failed');
    }
    endPatience();
  }

  /** After the end, no further step is taken. */
  private async step<Answer>(work: Answer | Promise<Answer>): Promise<Answer> {
    const answer = await work;
    if (this.isUnmounted) throw new TransferFailure('failed');
    return answer;
  }

  /** What the watch is asked: it may never answer. */
  private readonly answer: Ask = async (question) => {
    this.awaitNews(LONGEST_ANSWER_MS);
    const answer = await this.step(question);
    this.stopWaiting();
    return answer;
  };

  private onReport({ progress, end }: TransferReport): void {
    if (progress !== undefined) this.enter('sending', progress);
    this.awaitNews(LONGEST_SILENCE_MS);
    if (end) this.finish(end);
  }

  /** Whatever comes first, an answer or a report, shows that the watch is listening. */
  private awaitNews(longestMs: number): void {
    this.stopWaiting();
    this.stopWaiting = this.runAfter(longestMs, () => this.finish('noAnswer'));
  }

  private onLinkLost(): void {
    this.finish(this.state.phase === 'sending' ? 'linkLost' : 'notConnected');
  }

  private enter(phase: TransferState['phase'], progress = this.state.progress): void {
    this.setState({ phase, progress });
  }
}
