/*
 * Connects the app's native events to the code that acts on them. Watch reports go to one
 * WatchEvents, login and push events to one SessionEvents, and both share the same home and parts.
 * An expired session and an uploaded phone workout are dealt with right here. Nothing is heard
 * until _onConnectEventEmitter has run.
 */
import { showExpiredAccount } from '../../app/navigation/refreshSession';
import type { HomeCore } from '../HomeCore';
import type { HomeParts } from '../HomeParts';
import { CardFunction } from '../records/cardFunctions';
import { SessionEvents } from './SessionEvents';
import { WatchEvents } from './WatchEvents';

/** Hears what the native layer reports for as long as the user is signed in, whatever page is open. */
export class EventHub {
  private readonly watch: WatchEvents;
  /**
   * One instance has to receive all login events, because it remembers the push link's last state
   * between them.
   */
  private readonly session: SessionEvents;

  constructor(
    private readonly home: HomeCore,
    private readonly parts: HomeParts,
  ) {
    this.watch = new WatchEvents(home, parts);
    this.session = new SessionEvents(home, parts);
  }

  _onConnectEventEmitter(): void {
    const { home, parts, watch, session } = this;
    home.listen('DeviceBaseEvent', (event) => watch.onReport(event));
    home.listen('LoginEvent', ({ value }) => session.onLoginEvent(value));
    home.listen('HeartRateEvent', ({ category }) => watch.onHeartRateRequest(category));
    home.listen('UmpushEvent', ({ category, message }) => session.onPushEvent(category, message));
    home.listen('SessionExpired', () => showExpiredAccount(home.navigation));
    home.listen('ChangeDiaEvent', (event) => watch.onFaceChange(event));
    home.listen('PhoneWorkoutUploaded', () => parts.queries.refresh([CardFunction.workout, 'training load']));
  }
}
