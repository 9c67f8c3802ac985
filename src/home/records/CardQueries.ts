import { toastShort } from '../../app/widgets/toast';
import { Strings } from '../../i18n/lookup';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import type { HomeScreenBase } from '../HomeScreenBase';
import type { HomeServices } from '../HomeServices';
import { CardDataLoader } from './CardDataLoader';
import { type CardDataType, cardDataTypes } from './cardDataTypes';
import { createStateWithEmptyCards } from './emptyCardStates';
import { ResponseTracker } from './ResponseTracker';

const getTodayDate = () => DateTimeChangeTool.instance._onGetCUrrentDate();

/**
 * Requests the data of all cards for one watch. Failed requests are repeated at the next opportunity, and all requests
 * on a new day.
 */
export class CardQueries {
  private readonly dataLoader: CardDataLoader;
  private readonly responseTracker = new ResponseTracker<CardDataType>();
  /** Whether the current watch is known. Until then, the cards may show the records of the last watch. */
  private isWatchSelected = false;
  private resolveWatchSelected = () => {};
  private readonly watchSelectedPromise = new Promise<void>((resolve) => {
    this.resolveWatchSelected = resolve;
  });

  constructor(
    private readonly homeScreen: HomeScreenBase,
    private readonly services: Pick<HomeServices, 'cardRecords'>,
  ) {
    this.dataLoader = new CardDataLoader(homeScreen, services);
  }

  /**
   * Selects the watch whose records the cards show. Calls `onSameWatch` if it was selected already, otherwise
   * `onNewWatch`.
   */
  _onGetCardData(watchMac: string, onNewWatch?: () => void, onSameWatch?: () => void): void {
    const { homeScreen } = this;
    const { cardWatchMac } = homeScreen.state;
    const mac = watchMac.toLowerCase();
    homeScreen.log(`_onGetCardData ${mac}, previously ${cardWatchMac}`);
    if (mac === cardWatchMac && this.isWatchSelected) {
      onSameWatch?.();
      return;
    }
    if (mac !== cardWatchMac) this.showEmptyCards(mac);
    this.isWatchSelected = true;
    this._onGetNetServerData(true);
    this.resolveWatchSelected();
    onNewWatch?.();
  }

  /** Replaces the records of the previous watch by empty cards, until those of the new one have been loaded. */
  private showEmptyCards(newMac: string): void {
    const { homeScreen } = this;
    this.responseTracker.clear();
    this.services.cardRecords.clearWatchData();
    // The cycle belongs to the user, not to the watch.
    const loadingDataTypes = cardDataTypes.filter(
      (dataType) => dataType !== 'cycle' || homeScreen.state.loadingCardData.has(dataType),
    );
    homeScreen.setState({
      ...createStateWithEmptyCards(),
      cardWatchMac: newMac,
      loadingCardData: new Set(loadingDataTypes),
    });
  }

  /** Requests the data of all cards. */
  _onGetNetServerData(shouldShowErrors = false): void {
    this.refreshCards(cardDataTypes, shouldShowErrors);
  }

  /** Requests the data that hasn't been loaded today, unless a request is pending. */
  requestMissingData(shouldShowErrors = false): void {
    const missingTypes = cardDataTypes.filter((dataType) =>
      this.responseTracker.isResponseMissing(dataType, getTodayDate()),
    );
    this.requestCardData(missingTypes, shouldShowErrors);
  }

  /**
   * Call when the cloud has new data of these types. Repeats other pending requests, too, because their responses may
   * lack the new data.
   */
  refreshCards(dataTypes: readonly CardDataType[], shouldShowErrors = false): void {
    const mayBeOutdated = (dataType: CardDataType) =>
      dataType !== 'cycle' && this.responseTracker.isResponsePending(dataType);
    const requestedTypes = cardDataTypes.filter(
      (dataType) => dataTypes.includes(dataType) || mayBeOutdated(dataType),
    );
    this.requestCardData(requestedTypes, shouldShowErrors);
  }

  private requestCardData(dataTypes: readonly CardDataType[], shouldShowErrors: boolean): void {
    const { homeScreen } = this;
    if (!homeScreen.loginInfo || !this.isWatchSelected || homeScreen.isUnmounted) return;
    for (const dataType of dataTypes) {
      this.responseTracker.track(dataType, getTodayDate(), this.dataLoader.requestCardUpdate(dataType), {
        // Show earlier responses, too. Otherwise a card would stay empty while new requests keep starting. Only the
        // latest response ends the loading state.
        onResponse: (applyUpdate, isLatest) => {
          if (homeScreen.isUnmounted || (!isLatest && this.services.cardRecords.hasNewerRecords(dataType)))
            return;
          applyUpdate();
          this.services.cardRecords.restoreWatchRecords(dataType);
          if (isLatest) homeScreen.finishLoading([dataType]);
        },
        // Leave a card without data in its loading state: the data will be requested again, and showing "0" would be a
        // guess.
        onFailure: () => {
          homeScreen.log(`no response for the data of the cards: ${dataType}`);
          if (shouldShowErrors && !homeScreen.isUnmounted && typeof dataType === 'number')
            toastShort(Strings('network_error'));
        },
      });
    }
  }

  /** Whether the data is being loaded for the first time. */
  isLoading(dataType: CardDataType): boolean {
    return !this.isWatchSelected || this.responseTracker.isFirstResponsePending(dataType);
  }

  /** Resolves when the data is loaded or has failed to load. Without a type, it resolves when a watch is selected. */
  async waitForData(dataType?: CardDataType): Promise<void> {
    await this.watchSelectedPromise;
    if (dataType !== undefined) await this.responseTracker.waitForLatestResponse(dataType);
  }
}
