/*
 * Subscribes to the native events through the home screen and routes them: what concerns the watch
 * to WatchEventHandler, login events and push messages to SessionEventHandler. Both work on the
 * same home screen and services. An expired session and a workout uploaded by the phone are
 * handled here without either of them. Creating the object adds no listeners, so nothing is
 * handled before _onConnectEventEmitter is called.
 */
import { showSessionExpired } from '../../app/navigation/refreshSession';
import type { HomeScreenBase } from '../HomeScreenBase';
import type { HomeServices } from '../HomeServices';
import { RecordType } from '../records/cardDataTypes';
import { SessionEventHandler } from './SessionEventHandler';
import { WatchEventHandler } from './WatchEventHandler';

/** Handles events from the native modules as long as the user is logged in, whichever screen is open. */
export class NativeEventHandler {
  private readonly watchEventHandler: WatchEventHandler;
  private readonly sessionEventHandler: SessionEventHandler;

  constructor(
    private readonly homeScreen: HomeScreenBase,
    private readonly services: HomeServices,
  ) {
    this.watchEventHandler = new WatchEventHandler(homeScreen, services);
    this.sessionEventHandler = new SessionEventHandler(homeScreen, services);
  }

  /** Adds the listeners. */
  _onConnectEventEmitter(): void {
    const { homeScreen, services, watchEventHandler, sessionEventHandler } = this;
    // The arrow functions keep the handler as "this". A bare method reference would lose it, and
    // with it the services that the method calls.
    homeScreen.listen('DeviceBaseEvent', (event) => watchEventHandler.onDeviceEvent(event));
    homeScreen.listen('LoginEvent', ({ value }) => sessionEventHandler.onLoginEvent(value));
    homeScreen.listen('HeartRateEvent', ({ category }) => watchEventHandler.onHeartRateRequest(category));
    homeScreen.listen('UmpushEvent', ({ category, message }) =>
      sessionEventHandler.onPushEvent(category, message),
    );
    homeScreen.listen('SessionExpired', () => showSessionExpired(homeScreen.navigation));
    homeScreen.listen('ChangeDiaEvent', (event) => watchEventHandler.onWatchFaceChange(event));
    homeScreen.listen('PhoneWorkoutUploaded', () =>
      services.cardQueries.refreshCards([RecordType.workout, 'training load']),
    );
  }
}
