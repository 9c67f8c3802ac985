import { Iot } from '../../platform/native/Iot';
import { followLink, type ScreenLife } from './followLink';
import { NEGOTIATION_PROBLEMS } from './problems';
import { readDialEvent, readUpdateEvent, type TransferReport } from './reports';
import { TransferFailure, type TransferJob } from './TransferJob';
import { NO_TRANSFER, type TransferEnd, type TransferState } from './TransferState';

const LONGEST_NEGOTIATION_MS = 10_000;

/** One file on its way to the watch. It ends once, and then nothing that comes late counts. */
export class TransferRun {
  readonly outcome: Promise<TransferEnd>;
  private tell: (end: TransferEnd) => void = () => {};
  private state = NO_TRANSFER;
  private isOver = false;
  private readonly releases: (() => void)[] = [];

  constructor(
    private readonly screen: ScreenLife,
    private readonly job: TransferJob,
    private readonly show: (state: TransferState) => void,
  ) {
    this.outcome = new Promise((resolve) => {
      this.tell = resolve;
    });
    this.takeSteps().catch((error) =>
      this.finish(error instanceof TransferFailure ? error.problem : 'refused'),
    );
  }

  finish(end: TransferEnd): void {
    if (this.isOver) return;
    this.isOver = true;
    for (const release of this.releases) release();
    this.show(NO_TRANSFER);
    this.tell(end);
  }

  private async takeSteps(): Promise<void> {
    const { job, screen } = this;
    this.enter('preparing');
    await this.step(job.prepare?.());
    const isConnected = await this.step(Iot.devicesManager.isDeviceConnect(job.mac).catch(() => false));
    if (!isConnected) throw new TransferFailure('notConnected');
    this.releases.push(followLink(screen, job.mac, () => this.onLinkLost()));

    await this.negotiate();
    this.enter('starting');
    this.releases.push(
      job.reports === 'DialEvent'
        ? screen.listen('DialEvent', (event) => this.onReport(readDialEvent(event)))
        : screen.listen('UpdateEvent', (event) => this.onReport(readUpdateEvent(event))),
    );
    await this.step(job.start());
    this.enter('sending');
  }

  /** The watch may answer at once, or later by an event. */
  private async negotiate(): Promise<void> {
    const { job, screen } = this;
    this.enter('negotiating');
    const endPatience = screen.after(LONGEST_NEGOTIATION_MS, () => this.enter('waiting'));
    this.releases.push(endPatience);
    const lateAnswer = new Promise<string | undefined>((resolve) => {
      const release = screen.listen('UpdateEvent', ({ category, value }) => {
        if (category === 'NegotiationEnd') resolve(value);
      });
      this.releases.push(release);
    });
    const answer = await this.step(job.negotiate());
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
    if (this.isOver) throw new TransferFailure('failed');
    return answer;
  }

  private onReport({ progress, end }: TransferReport): void {
    if (end) this.finish(end);
    else if (progress !== undefined) this.enter('sending', progress);
  }

  private onLinkLost(): void {
    this.finish(this.state.phase === 'sending' ? 'linkLost' : 'notConnected');
  }

  private enter(phase: TransferState['phase'], progress = this.state.progress): void {
    if (this.isOver) return;
    this.state = { phase, progress };
    this.show(this.state);
  }
}
