import { toastShort } from '../../app/widgets/toast';
import { Strings } from '../../i18n/lookup';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import type { HomeScreenBase } from '../HomeScreenBase';
import type { HomeServices } from '../HomeServices';
import { CardDataLoader } from './CardDataLoader';
import { type CardDataType, cardDataTypes } from './cardDataTypes';
import { getAllEmptyCardStates } from './emptyCardStates';
import { ResponseTracker } from './ResponseTracker';

const getTodayDate = () => DateTimeChangeTool.instance._onGetCUrrentDate();

/**
 * Has the cloud asked for what the cards show, all of it for one watch. A list that has failed is asked for again with
 * the next occasion, and each of them is on a new day.
 */
export class CardQueries {
  private readonly dataLoader: CardDataLoader;
  private readonly responseTracker = new ResponseTracker<CardDataType>();
  /** The phone may know the user's last watch before it is chosen. */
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

  /** Makes a watch the one whose records the cards show. */
  _onGetCardData(watchMac: string, onNew?: () => void, onSame?: () => void): void {
    const { homeScreen } = this;
    const { cardWatchMac } = homeScreen.state;
    const mac = watchMac.toLowerCase();
    homeScreen.log(`_onGetCardData ${mac}, until now ${cardWatchMac}`);
    if (mac === cardWatchMac && this.isWatchSelected) {
      onSame?.();
      return;
    }
    if (mac !== cardWatchMac) {
      this.responseTracker.clear();
      this.services.cardRecords.clearWatchData();
      // The cycle is the user's.
      const stillLoading = cardDataTypes.filter(
        (dataType) => dataType !== 'cycle' || homeScreen.state.loadingCardData.has(dataType),
      );
      homeScreen.setState({
        ...getAllEmptyCardStates(),
        cardWatchMac: mac,
        loadingCardData: new Set(stillLoading),
      });
    }
    this.isWatchSelected = true;
    this._onGetNetServerData(true);
    this.resolveWatchSelected();
    onNew?.();
  }

  /** Asks for all cards. */
  _onGetNetServerData(shouldShowErrors = false): void {
    this.refresh(cardDataTypes, shouldShowErrors);
  }

  /** Asks for what nobody has told today, unless it is on its way. */
  requestMissing(shouldShowErrors = false): void {
    const missingTypes = cardDataTypes.filter((dataType) =>
      this.responseTracker.isMissing(dataType, getTodayDate()),
    );
    this.requestData(missingTypes, shouldShowErrors);
  }

  /** The cloud has got something new: asks for these lists, and anew where an answer is on its way that may lack it. */
  refresh(dataTypes: readonly CardDataType[], shouldShowErrors = false): void {
    const mayBeOutdated = (dataType: CardDataType) =>
      dataType !== 'cycle' && this.responseTracker.isPending(dataType);
    const requestedTypes = cardDataTypes.filter(
      (dataType) => dataTypes.includes(dataType) || mayBeOutdated(dataType),
    );
    this.requestData(requestedTypes, shouldShowErrors);
  }

  private requestData(dataTypes: readonly CardDataType[], shouldShowErrors: boolean): void {
    const { homeScreen } = this;
    if (!homeScreen.loginInfo || !this.isWatchSelected || homeScreen.isUnmounted) return;
    for (const dataType of dataTypes) {
      this.responseTracker.track(dataType, getTodayDate(), this.dataLoader.load(dataType), {
        // Who asks again and again still sees what there was, but hears only from the newest that there is nothing.
        onResponse: (showData, isLatest) => {
          if (homeScreen.isUnmounted || (!isLatest && this.services.cardRecords.hasNewerRecords(dataType)))
            return;
          showData();
          this.services.cardRecords.restoreWatchRecords(dataType);
          if (isLatest) homeScreen.finishLoading([dataType]);
        },
        // A card that has nothing to show goes on waiting: it is asked for again, and "0" would be a guess.
        onFailure: () => {
          homeScreen.log(`the cards lack the list ${dataType}`);
          if (shouldShowErrors && !homeScreen.isUnmounted && typeof dataType === 'number')
            toastShort(Strings('network_error'));
        },
      });
    }
  }

  /** Whether a card still waits for its first news. */
  isLoading(dataType: CardDataType): boolean {
    return !this.isWatchSelected || this.responseTracker.isFirstPending(dataType);
  }

  /** Resolves when a card shows what there is, or when the cloud fails to tell. Without a list, the watch is enough. */
  async waitForData(dataType?: CardDataType): Promise<void> {
    await this.watchSelectedPromise;
    if (dataType !== undefined) await this.responseTracker.waitForLatest(dataType);
  }
}
