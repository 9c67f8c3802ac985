/*
 * Picks the one notice that covers the face of a watch, or `undefined` when the face stays free.
 * The checks in `getDisplayNotice` run from most to least urgent and the first match returns, so
 * moving one changes what the wearer sees when several apply. Buttons hold callbacks that run when
 * pressed.
 */
import type { WatchView } from '../../panel/panel';
import type { SimulatedWatch } from '../../watch/SimulatedWatch';
import type { PanelActions } from '../panelActions';
import type { Services } from '../services';

type DisplayNotice = WatchView['notice'];

function createNotice(
  title: string,
  text: string,
  buttons: Record<string, () => unknown> = {},
): DisplayNotice {
  // Buttons keep the order in which the caller lists them. Without any, `answers` is an empty
  // list.
  return { title, text, answers: Object.entries(buttons).map(([label, press]) => ({ label, press })) };
}

/**
 * Rounds down to whole seconds and pads only the seconds: 65,400 ms give '1:05'. Minutes go on
 * counting past 59.
 */
const formatDuration = (ms: number) => {
  const seconds = Math.floor(ms / 1000);
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;
};

/** Returns the most urgent notice that covers the watch face, if there is one. */
export function getDisplayNotice(
  watch: SimulatedWatch,
  services: Services,
  actions: PanelActions,
): DisplayNotice {
  const { connector, transfers, joinedWorkout, simulation } = services;
  const { startsUntil, isRinging, isOnCall, running, notice: watchNotice } = watch.state.value;
  if (simulation.environment.clock.now() < startsUntil) return createNotice('QIV', 'Starting');
  if (connector.macAwaitingConfirmation === watch.mac) {
    return createNotice('Pair with this phone?', '', {
      Yes: () => actions.answerPairingRequest(watch, true),
      No: () => actions.answerPairingRequest(watch, false),
    });
  }
  if (isRinging) {
    return createNotice('Here I am!', 'Your phone is looking for this watch', {
      Stop: () => actions.stopRinging(watch),
    });
  }
  if (watchNotice)
    return createNotice(watchNotice.title, watchNotice.text, {
      // Removing the notice from the state uncovers whatever comes next in the order, such as a
      // call.
      OK: () => watch.state.update({ notice: null }),
    });
  if (isOnCall)
    return createNotice('On a call', '', { 'Hang up': () => watch.state.update({ isOnCall: false }) });

  const transfer = transfers.getTransferTo(watch);
  if (transfer) return createNotice(`${transfer.progress}%`, `New ${transfer.fileType}`);
  if (!running && !joinedWorkout.hasJoined(watch)) return undefined;

  const workoutButtons = {
    Pause: () => actions.toggleWorkoutPause(watch),
    End: () => actions.endWorkout(watch),
  };
  // The watch has joined the phone's workout but has no running one of its own, so there is no
  // start time to calculate a duration from.
  if (!running) return createNotice('Workout', 'Also recorded by the phone', workoutButtons);
  const { sport, startedAt, pausedAt, pausedFor } = running;
  // While paused, `pausedAt` replaces the current time, so the duration stands still. Started at
  // 100 s and paused at 400 s after 60 s of earlier pauses, it stays at '4:00'.
  const elapsedTime = formatDuration(
    (pausedAt ?? simulation.environment.clock.now()) - startedAt - pausedFor,
  );
  return createNotice(
    pausedAt === undefined ? elapsedTime : `${elapsedTime} paused`,
    sport.replaceAll('_', ' '),
    workoutButtons,
  );
}
