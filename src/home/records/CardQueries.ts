import { toastShort } from '../../app/widgets/toast';
import { Strings } from '../../i18n/lookup';
import { getToday } from '../../platform/today';
import type { HomeScreenBase } from '../HomeScreenBase';
import type { HomeServices } from '../HomeServices';
import { createEmptyCards } from '../homeState';
import { CardDataLoader } from './CardDataLoader';
import { type CardDataType, cardDataTypes } from './cardDataTypes';

/** Requests the data of all cards for one watch. Only the response to a card's latest request counts. */
export class CardQueries {
  private readonly dataLoader: CardDataLoader;
  /** The latest request for each type of data, unless it has failed. */
  private readonly latestRequests = new Map<CardDataType, Promise<() => void>>();
  /** The day on which all data was last requested. */
  private reloadDate = '';

  constructor(
    private readonly homeScreen: HomeScreenBase,
    private readonly services: Pick<HomeServices, 'cardRecords'>,
  ) {
    this.dataLoader = new CardDataLoader(homeScreen, services);
  }

  /**
   * Selects the watch whose records the cards show. If it's another one, shows empty cards until their data is loaded.
   */
  _onGetCardData(watchMac: string): void {
    const { homeScreen } = this;
    const mac = watchMac.toLowerCase();
    const { cardWatchMac, loadingCardData } = homeScreen.state;
    homeScreen.log(`_onGetCardData ${mac}, previously ${cardWatchMac}`);
    if (mac === cardWatchMac) return;
    this.services.cardRecords.clearVitalityScore();
    // The cycle belongs to the user, not to the watch, so its card stays as it is.
    const watchDataTypes = cardDataTypes.filter((dataType) => dataType !== 'cycle');
    homeScreen.setState({
      ...createEmptyCards(),
      cardWatchMac: mac,
      loadingCardData: new Set([...loadingCardData, ...watchDataTypes]),
    });
    this._onGetNetServerData(true);
  }

  /** Requests the data of all cards. */
  _onGetNetServerData(shouldShowErrors = false): void {
    this.reloadDate = getToday();
    this.refreshCards(cardDataTypes, shouldShowErrors);
  }

  /** Requests the data that hasn't been loaded today, unless a request is pending. */
  requestMissingData(shouldShowErrors = false): void {
    const missingTypes = cardDataTypes.filter((dataType) => !this.latestRequests.has(dataType));
    this.refreshCards(missingTypes, shouldShowErrors);
  }

  /** Call when the cloud has new data of these types. On a new day, this requests the data of all cards. */
  refreshCards(dataTypes: readonly CardDataType[], shouldShowErrors = false): void {
    const { homeScreen } = this;
    if (!homeScreen.loginInfo || homeScreen.state.cardWatchMac === undefined || homeScreen.isUnmounted)
      return;
    if (this.reloadDate !== getToday()) {
      this._onGetNetServerData(shouldShowErrors);
      return;
    }
    for (const dataType of dataTypes) void this.refreshCard(dataType, shouldShowErrors);
  }

  /**
   * If the request fails, a card without data stays in its loading state: the data will be requested again, and showing
   * "0" would be a guess.
   */
  private async refreshCard(dataType: CardDataType, shouldShowErrors: boolean): Promise<void> {
    const { homeScreen, latestRequests } = this;
    const request = this.dataLoader.requestCardUpdate(dataType);
    latestRequests.set(dataType, request);
    const isLatest = () => latestRequests.get(dataType) === request && !homeScreen.isUnmounted;
    try {
      const showData = await request;
      if (!isLatest()) return;
      showData();
      homeScreen.finishLoading([dataType]);
    } catch {
      if (!isLatest()) return;
      latestRequests.delete(dataType);
      homeScreen.log(`no response for the data of the cards: ${dataType}`);
      if (shouldShowErrors && typeof dataType === 'number') toastShort(Strings('network_error'));
    }
  }
}
