import { toastShort } from '../../app/widgets/toast';
import { Strings } from '../../i18n/lookup';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import type { HomeScreenBase } from '../HomeScreenBase';
import type { HomeServices } from '../HomeServices';
import { CardDataLoader } from './CardDataLoader';
import { type CardDataType, cardDataTypes } from './cardDataTypes';
import { createStateWithEmptyCards } from './emptyCardStates';

const getTodayDate = () => DateTimeChangeTool.instance._onGetCUrrentDate();

interface CardRequest {
  hasFailed: boolean;
  /** Resolves when the request has succeeded or failed. */
  settledPromise: Promise<void>;
}

/**
 * Requests the data of all cards for one watch. Failed requests are repeated at the next opportunity, and all requests
 * on a new day.
 */
export class CardQueries {
  private readonly dataLoader: CardDataLoader;
  /** By type of data, the requests whose responses aren't outdated, the latest one last. */
  private readonly requests = new Map<CardDataType, CardRequest[]>();
  /** The day on which all data was last requested. */
  private reloadDate = '';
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

  /**
   * Requests the data of all cards. Ignores the responses to earlier requests, because they may be about another day or
   * another watch.
   */
  _onGetNetServerData(shouldShowErrors = false): void {
    this.reloadDate = getTodayDate();
    this.requests.clear();
    this.services.cardRecords.removeUploadedRecords();
    this.refreshCards(cardDataTypes, shouldShowErrors);
  }

  /** Requests the data that hasn't been loaded today, unless a request is pending. */
  requestMissingData(shouldShowErrors = false): void {
    const missingTypes = cardDataTypes.filter((dataType) => !this.getLatestRequest(dataType));
    this.refreshCards(missingTypes, shouldShowErrors);
  }

  /** Returns the latest request, unless it has failed. */
  private getLatestRequest(dataType: CardDataType): CardRequest | undefined {
    const request = this.requests.get(dataType)?.at(-1);
    return request?.hasFailed ? undefined : request;
  }

  /** Call when the cloud has new data of these types. On a new day, this requests the data of all cards. */
  refreshCards(dataTypes: readonly CardDataType[], shouldShowErrors = false): void {
    const { homeScreen } = this;
    if (!homeScreen.loginInfo || !this.isWatchSelected || homeScreen.isUnmounted) return;
    if (this.reloadDate !== getTodayDate()) {
      this._onGetNetServerData(shouldShowErrors);
      return;
    }
    for (const dataType of dataTypes) {
      const request: CardRequest = {
        hasFailed: false,
        settledPromise: this.dataLoader.requestCardUpdate(dataType).then(
          (applyUpdate) => this.onResponse(dataType, request, applyUpdate),
          () => this.onFailure(dataType, request, shouldShowErrors),
        ),
      };
      this.requests.set(dataType, [...(this.requests.get(dataType) ?? []), request]);
    }
  }

  private onResponse(dataType: CardDataType, request: CardRequest, applyUpdate: () => void): void {
    const { homeScreen } = this;
    const requests = this.requests.get(dataType) ?? [];
    if (homeScreen.isUnmounted || !requests.includes(request)) return;
    const isLatest = requests.at(-1) === request;
    // The training load is requested again after each upload of workouts. An earlier response may contain their load or
    // not, so it could count twice.
    if (dataType === 'training load' && !isLatest) return;
    this.requests.set(dataType, requests.slice(requests.indexOf(request)));
    applyUpdate();
    this.services.cardRecords.restoreWatchRecords(dataType);
    if (isLatest) homeScreen.finishLoading([dataType]);
  }

  /**
   * Leaves a card without data in its loading state: the data will be requested again, and showing "0" would be a
   * guess.
   */
  private onFailure(dataType: CardDataType, request: CardRequest, shouldShowErrors: boolean): void {
    if (this.getLatestRequest(dataType) !== request) return;
    request.hasFailed = true;
    this.homeScreen.log(`no response for the data of the cards: ${dataType}`);
    if (shouldShowErrors && !this.homeScreen.isUnmounted && typeof dataType === 'number')
      toastShort(Strings('network_error'));
  }

  /** Whether the data is being loaded for the first time. */
  isLoading(dataType: CardDataType): boolean {
    const isFirstRequest = this.homeScreen.state.loadingCardData.has(dataType);
    return !this.isWatchSelected || (isFirstRequest && this.getLatestRequest(dataType) !== undefined);
  }

  /** Resolves when the data is loaded or has failed to load. Without a type, it resolves when a watch is selected. */
  async waitForData(dataType?: CardDataType): Promise<void> {
    await this.watchSelectedPromise;
    if (dataType === undefined) return;
    const request = this.getLatestRequest(dataType);
    await request?.settledPromise;
    if (request !== this.getLatestRequest(dataType)) await this.waitForData(dataType);
  }
}
