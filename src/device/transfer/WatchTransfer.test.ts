import type { EventPayloads } from '../../platform/eventPayloads';
import { appEvents, type EventName } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { ScreenModel } from '../../platform/ScreenModel';
import type { TransferJob } from './TransferJob';
import { NO_TRANSFER, type TransferState } from './TransferState';
import { WatchTransfer } from './WatchTransfer';

class Screen extends ScreenModel<TransferState> {
  readonly transfer = new WatchTransfer(this, (state) => this.setState(state));
}

type News = { [Name in EventName]: [Name, EventPayloads[Name]] }[EventName];

const MAC = 'c4de7f10a2b1';
const LOST: News = ['ConnectEvent', { mac: MAC, connected: false }];
const OTHER_LOST: News = ['ConnectEvent', { mac: 'c4de7f20b3c2', connected: false }];
const SENT: News = ['DialEvent', { type: 'dialed', status: 1 }];
const HALF: News = ['DialEvent', { type: 'dialing', progress: 50, totalLen: 9 }];
const agreement = (value: string): News => ['UpdateEvent', { category: 'NegotiationEnd', value }];

let screen: Screen;
let start: jest.Mock;

const job = (parts: Partial<TransferJob> = {}): TransferJob => ({
  mac: MAC,
  negotiate: async () => '1',
  start,
  reports: 'DialEvent',
  ...parts,
});

const settle = () => jest.advanceTimersByTimeAsync(0);

async function hear(...news: News[]): Promise<void> {
  for (const [name, payload] of news) {
    await settle();
    appEvents.emit(name, payload as never);
  }
  await settle();
}

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  start = jest.fn().mockResolvedValue(undefined);
  screen = new Screen(NO_TRANSFER);
});
afterEach(() => {
  screen.onUnmount();
  screen.transfer.drop();
});

it.each<[string, Partial<TransferJob>, News[]]>([
  ['sent', {}, [HALF, OTHER_LOST, SENT]],
  ['sent', {}, [['DialEvent', { type: 'dialed', status: 7 }], SENT]],
  ['sent', { negotiate: async () => '11' }, [agreement('1'), SENT]],
  ['sent', { negotiate: async () => '11', startsAfterAnyWait: true }, [agreement('0'), SENT]],
  ['sent', { reports: 'UpdateEvent' }, [SENT, ['UpdateEvent', { category: 'updated', status: 1 }]]],
  ['busy', { negotiate: async () => '11' }, [agreement('0')]],
  ['busy', { negotiate: async () => '10' }, []],
  ['batteryLow', { negotiate: async () => '12' }, []],
  ['sent', { negotiate: async () => 1 }, [SENT]],
  ['batteryLow', { negotiate: async () => 12 }, []],
  ['failed', { negotiate: async () => 13 }, []],
  ['refused', { negotiate: () => Promise.reject(new Error()) }, []],
  ['refused', { start: () => Promise.reject(new Error()) }, []],
  ['failed', {}, [HALF, ['DialEvent', { type: 'dialed', status: 10 }], SENT]],
  ['linkLost', {}, [HALF, LOST, SENT]],
  ['linkLost', { reports: 'UpdateEvent' }, [['UpdateEvent', { category: 'disblueconnect' }]]],
  ['notConnected', { negotiate: async () => '11' }, [['BlueToothEvent', { stateCode: 10 }], agreement('1')]],
])('ends as "%s" (%o, then %o)', async (end, parts, news) => {
  const outcome = screen.transfer.send(job(parts));
  await hear(...news);
  expect(await outcome).toBe(end);
  expect(screen.state).toEqual(NO_TRANSFER);
});

it('looks for the watch again after the download, and asks nothing of one that has gone', async () => {
  jest.mocked(Iot.devicesManager.isDeviceConnect).mockResolvedValue(false);
  const negotiate = jest.fn();
  expect(await screen.transfer.send(job({ negotiate, prepare: async () => {} }))).toBe('notConnected');
  expect(negotiate).not.toHaveBeenCalled();
});

it('sets the user free when the watch takes long to answer, and begins all the same once it is ready', async () => {
  void screen.transfer.send(job({ negotiate: async () => '11' }));
  await settle();
  expect(screen.state.phase).toBe('negotiating');
  await jest.advanceTimersByTimeAsync(10_000);
  expect(screen.state.phase).toBe('waiting');
  await hear(agreement('1'), HALF);
  expect(screen.state).toEqual({ phase: 'sending', progress: 50 });
  await jest.advanceTimersByTimeAsync(60_000);
  expect(screen.state.phase).toBe('sending');
});

it.each<[string, Partial<TransferJob>]>([
  ['the question whether it is ready', { negotiate: () => new Promise(() => {}) }],
  ['the command', { start: () => new Promise(() => {}) }],
  ['the file', {}],
])('ends when the watch is there and never answers %s', async (_, parts) => {
  const outcome = screen.transfer.send(job(parts));
  await jest.advanceTimersByTimeAsync(120_000);
  expect(await outcome).toBe('noAnswer');
  expect(screen.state).toEqual(NO_TRANSFER);
});

const slowAnswer = () => new Promise<'1'>((resolve) => setTimeout(() => resolve('1'), 14_000));

it('gives each question its own time, and none to the last one of a watch that reports already', async () => {
  const outcome = screen.transfer.send(
    job({
      negotiate: async (ask) => {
        await ask(slowAnswer());
        return ask(slowAnswer());
      },
      start: async (ask) => {
        await ask(slowAnswer());
        await ask(new Promise(() => {}));
      },
    }),
  );
  await jest.advanceTimersByTimeAsync(3 * 14_000 + 10_000);
  await hear(HALF);
  await jest.advanceTimersByTimeAsync(60_000);
  await hear(SENT);
  expect(await outcome).toBe('sent');
});

it('follows a file that the watch takes already, also when its screen is gone', async () => {
  const outcome = screen.transfer.send(job());
  await hear(HALF);
  screen.onUnmount();
  await hear(SENT);
  expect(await outcome).toBe('sent');
});

it('gives no command for a screen that is gone, nor for a transfer that a newer one replaced', async () => {
  const first = screen.transfer.send(job({ negotiate: async () => '11' }));
  await settle();
  const second = screen.transfer.send(job({ negotiate: async () => '11' }));
  expect(await first).toBe('stopped');
  screen.onUnmount();
  await hear(agreement('1'));
  expect(await second).toBe('stopped');
  expect(start).not.toHaveBeenCalled();
});

it.each<[string, () => unknown]>([
  ['the watch has it', () => hear(HALF, SENT)],
  ['the link is lost', () => hear(LOST)],
  ['the watch has long been silent', () => jest.advanceTimersByTimeAsync(90_000)],
  ['the watch was told to forget it', () => screen.transfer.drop()],
])('sends nothing else after a file whose page was left until %s', async (_, end) => {
  void screen.transfer.send(job());
  await hear(HALF);
  screen.onUnmount();

  const next = new Screen(NO_TRANSFER);
  expect(await next.transfer.send(job())).toBe('busy');
  await end();
  const outcome = next.transfer.send(job());
  await hear(SENT);
  expect(await outcome).toBe('sent');
});
