/*
 * Runs `WatchTransfer` on fake timers and checks how transfers end, with stubbed job steps and
 * emitted app events standing in for the watch. A test usually keeps the promise from `send`, then
 * emits events or advances the clock, and awaits the promise last, because a run that depends on
 * those would otherwise never settle. Runs share the app-wide 'transfer' activity, so one that is
 * still going when a test ends would make the next `send` return 'busy'.
 */
import type { EventPayloads } from '../../platform/eventPayloads';
import { appEvents, type EventName } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { ScreenModel } from '../../platform/ScreenModel';
import type { TransferJob } from './TransferJob';
import { IDLE_TRANSFER_STATE, type TransferState } from './TransferState';
import { WatchTransfer } from './WatchTransfer';

class Screen extends ScreenModel<TransferState> {
  readonly transfer = new WatchTransfer(this, (state) => this.setState(state));
}

/**
 * Pairs each event name with its own payload type, so a tuple with the payload of another event
 * doesn't compile.
 */
type TestEvent = { [Name in EventName]: [Name, EventPayloads[Name]] }[EventName];

const MAC = 'c4de7f10a2b1';
const CONNECTION_LOST: TestEvent = ['ConnectEvent', { mac: MAC, connected: false }];
const OTHER_MAC = 'c4de7f20b3c2';
/**
 * Both kinds of disconnection event, but for the other watch. A run must ignore them.
 */
const OTHER_CONNECTION_LOST: TestEvent[] = [
  ['ConnectEvent', { mac: OTHER_MAC, connected: false }],
  ['BlueToothEvent', { stateCode: 3, address: OTHER_MAC }],
];
const SENT: TestEvent = ['DialEvent', { type: 'dialed', status: 1 }];
/**
 * `totalLen` must be above 0, otherwise the event is parsed without its progress.
 */
const HALF: TestEvent = ['DialEvent', { type: 'dialing', progress: 50, totalLen: 9 }];
const createNegotiationEnd = (value: string): TestEvent => [
  'UpdateEvent',
  { category: 'NegotiationEnd', value },
];

let screen: Screen;
let start: jest.Mock;

/**
 * Reads `start` when called. The `it.each` tables are built before `beforeEach` has set it, so
 * they hold only options, and each test creates its job itself.
 */
const createJob = (options: Partial<TransferJob> = {}): TransferJob => ({
  mac: MAC,
  negotiate: async () => '1',
  start,
  progressEvent: 'DialEvent',
  ...options,
});

const waitForUpdates = () => jest.advanceTimersByTimeAsync(0);

async function emitEvents(...events: TestEvent[]): Promise<void> {
  for (const [name, payload] of events) {
    // Lets the run finish its pending steps first, so that it is already listening for the event.
    // An event that is emitted earlier would be missed.
    await waitForUpdates();
    // TypeScript can't tell that name and payload belong to the same tuple once they are
    // separated, hence the cast.
    appEvents.emit(name, payload as never);
  }
  await waitForUpdates();
}

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  start = jest.fn().mockResolvedValue(undefined);
  screen = new Screen(IDLE_TRANSFER_STATE);
});
afterEach(() => {
  screen.onUnmount();
  // Unmounting stops only a run that hasn't started sending. This ends the others too and so frees
  // the activity for the next test.
  screen.transfer.cancel();
});

// Covers status 7, which has no result, so the run goes on until `SENT`; numeric responses, which
// are converted to strings; and code 13, which isn't listed and so becomes 'failed'. A `SENT`
// after a failure must not change the result. A lost connection gives 'connectionLost' while
// sending, but 'notConnected' during the negotiation.
it.each<[string, Partial<TransferJob>, TestEvent[]]>([
  ['sent', {}, [HALF, ...OTHER_CONNECTION_LOST, SENT]],
  ['sent', {}, [['DialEvent', { type: 'dialed', status: 7 }], SENT]],
  ['sent', { negotiate: async () => '11' }, [createNegotiationEnd('1'), SENT]],
  ['sent', { negotiate: async () => '11', startsEvenIfBusy: true }, [createNegotiationEnd('0'), SENT]],
  ['sent', { progressEvent: 'UpdateEvent' }, [SENT, ['UpdateEvent', { category: 'updated', status: 1 }]]],
  ['busy', { negotiate: async () => '11' }, [createNegotiationEnd('0')]],
  ['busy', { negotiate: async () => '10' }, []],
  ['batteryLow', { negotiate: async () => '12' }, []],
  ['sent', { negotiate: async () => 1 }, [SENT]],
  ['batteryLow', { negotiate: async () => 12 }, []],
  ['failed', { negotiate: async () => 13 }, []],
  ['rejected', { negotiate: () => Promise.reject(new Error()) }, []],
  ['rejected', { start: () => Promise.reject(new Error()) }, []],
  ['failed', {}, [HALF, ['DialEvent', { type: 'dialed', status: 10 }], SENT]],
  ['connectionLost', {}, [HALF, CONNECTION_LOST, SENT]],
  ['connectionLost', { progressEvent: 'UpdateEvent' }, [['UpdateEvent', { category: 'disblueconnect' }]]],
  [
    'notConnected',
    { negotiate: async () => '11' },
    [['BlueToothEvent', { stateCode: 10 }], createNegotiationEnd('1')],
  ],
])('ends with the result "%s" (options %o, events %o)', async (result, options, events) => {
  const outcome = screen.transfer.send(createJob(options));
  await emitEvents(...events);
  expect(await outcome).toBe(result);
  expect(screen.state).toEqual(IDLE_TRANSFER_STATE);
});

it('checks the connection after the download, and does not start without one', async () => {
  jest.mocked(Iot.devicesManager.isDeviceConnect).mockResolvedValue(false);
  const negotiate = jest.fn();
  expect(await screen.transfer.send(createJob({ negotiate, prepare: async () => {} }))).toBe('notConnected');
  expect(negotiate).not.toHaveBeenCalled();
});

it('enters the phase "waiting" if the watch is not ready for 10 s, and starts the transfer later', async () => {
  void screen.transfer.send(createJob({ negotiate: async () => '11' }));
  await waitForUpdates();
  expect(screen.state.phase).toBe('negotiating');
  await jest.advanceTimersByTimeAsync(10_000);
  expect(screen.state.phase).toBe('waiting');
  // After the response '11' no timeout is running, so even five minutes of silence must not end
  // the run.
  await jest.advanceTimersByTimeAsync(300_000);
  await emitEvents(createNegotiationEnd('1'), HALF);
  expect(screen.state).toEqual({ phase: 'sending', progress: 50 });
  // `HALF` has restarted the progress timeout of 90 s, so 60 s without news is still allowed.
  await jest.advanceTimersByTimeAsync(60_000);
  expect(screen.state.phase).toBe('sending');
});

it.each<[string, Partial<TransferJob>]>([
  [
    'the request whether it is connected',
    {
      // Replaced during the preparation because the run asks for the connection right after it.
      prepare: async () =>
        jest.mocked(Iot.devicesManager.isDeviceConnect).mockReturnValue(new Promise(() => {})),
    },
  ],
  ['the request whether it is ready', { negotiate: () => new Promise(() => {}) }],
  ['the start command', { start: () => new Promise(() => {}) }],
  ['the file', {}],
])('times out if the watch does not respond to %s', async (_, options) => {
  const outcome = screen.transfer.send(createJob(options));
  // Longer than both the 20 s for a response and the 90 s for progress, the latter being what ends
  // the case 'the file'.
  await jest.advanceTimersByTimeAsync(120_000);
  expect(await outcome).toBe('timedOut');
  expect(screen.state).toEqual(IDLE_TRANSFER_STATE);
});

/**
 * One response takes 14 s and is within the 20 s limit, but two in a row take 28 s. They pass only
 * if each has its own timeout.
 */
const respondSlowly = () => new Promise<'1'>((resolve) => setTimeout(() => resolve('1'), 14_000));

it('has a timeout for each request, but not for the last one if the watch reports progress', async () => {
  const outcome = screen.transfer.send(
    createJob({
      negotiate: async (awaitReply) => {
        await awaitReply(respondSlowly());
        return awaitReply(respondSlowly());
      },
      start: async (awaitReply) => {
        await awaitReply(respondSlowly());
        await awaitReply(new Promise(() => {}));
      },
    }),
  );
  // Three slow responses take 42 s, and the fourth request has then waited for 10 of its 20 s.
  // `HALF` replaces that timeout with 90 s, so the run survives the next 60 s although the request
  // never gets a response.
  await jest.advanceTimersByTimeAsync(3 * 14_000 + 10_000);
  await emitEvents(HALF);
  await jest.advanceTimersByTimeAsync(60_000);
  await emitEvents(SENT);
  expect(await outcome).toBe('sent');
});

it('completes a transfer that has started, even if its screen is closed', async () => {
  const outcome = screen.transfer.send(createJob());
  await emitEvents(HALF);
  await jest.advanceTimersByTimeAsync(20_000);
  // The phase is 'sending' by now, so closing the screen leaves the run and its listeners alone.
  screen.onUnmount();
  await emitEvents(SENT);
  expect(await outcome).toBe('sent');
});

it('does not start a transfer if its screen was closed or another transfer has replaced it', async () => {
  const first = screen.transfer.send(createJob({ prepare: respondSlowly }));
  await waitForUpdates();
  // The first run is still preparing, so this call stops it and takes over the activity.
  const second = screen.transfer.send(createJob({ negotiate: async () => '11' }));
  expect(await first).toBe('stopped');
  screen.onUnmount();
  await emitEvents(createNegotiationEnd('1'));
  expect(await second).toBe('stopped');
  // Passes the 14 s after which the first job's preparation resolves, to show that the stopped run
  // doesn't continue from there.
  await jest.advanceTimersByTimeAsync(20_000);
  expect(start).not.toHaveBeenCalled();
});

it.each<[string, () => unknown]>([
  ['the transfer is completed', () => emitEvents(HALF, SENT)],
  ['the watch is disconnected', () => emitEvents(CONNECTION_LOST)],
  ['the watch has not responded for 90 s', () => jest.advanceTimersByTimeAsync(90_000)],
  ['the transfer is cancelled', () => screen.transfer.cancel()],
])('rejects another transfer after its screen was closed until %s', async (_, endTransfer) => {
  void screen.transfer.send(createJob());
  await emitEvents(HALF);
  screen.onUnmount();

  const next = new Screen(IDLE_TRANSFER_STATE);
  expect(await next.transfer.send(createJob())).toBe('busy');
  await endTransfer();
  const outcome = next.transfer.send(createJob());
  await emitEvents(SENT);
  expect(await outcome).toBe('sent');
});
