import { showSessionExpired } from '../../app/navigation/refreshSession';
import type { HomeScreenBase } from '../HomeScreenBase';
import type { HomeServices } from '../HomeServices';
import { RecordType } from '../records/cardDataTypes';
import { SessionEventHandler } from './SessionEventHandler';
import { WatchEventHandler } from './WatchEventHandler';

/** Handles events from the native modules as long as the user is logged in, whichever screen is open. */
export class NativeEventHandler {
  private readonly watchEvents: WatchEventHandler;
  private readonly sessionEvents: SessionEventHandler;

  constructor(
    private readonly homeScreen: HomeScreenBase,
    private readonly services: HomeServices,
  ) {
    this.watchEvents = new WatchEventHandler(homeScreen, services);
    this.sessionEvents = new SessionEventHandler(homeScreen, services);
  }

  /** Adds the listeners. */
  _onConnectEventEmitter(): void {
    const { homeScreen, services, watchEvents, sessionEvents } = this;
    homeScreen.listen('DeviceBaseEvent', (event) => watchEvents.onDeviceEvent(event));
    homeScreen.listen('LoginEvent', ({ value }) => sessionEvents.onLoginEvent(value));
    homeScreen.listen('HeartRateEvent', ({ category }) => watchEvents.onHeartRateRequest(category));
    homeScreen.listen('UmpushEvent', ({ category, message }) => sessionEvents.onPushEvent(category, message));
    homeScreen.listen('SessionExpired', () => showSessionExpired(homeScreen.navigation));
    homeScreen.listen('ChangeDiaEvent', (event) => watchEvents.onWatchFaceChange(event));
    homeScreen.listen('PhoneWorkoutUploaded', () =>
      services.cardQueries.refresh([RecordType.workout, 'training load']),
    );
  }
}
