import { toastShort } from '../../app/widgets/toast';
import { Strings } from '../../i18n/lookup';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import type { HomeCore } from '../HomeCore';
import type { HomeParts } from '../HomeParts';
import { CardLists } from './CardLists';
import { allLists, type HomeList } from './cardFunctions';
import { allCardsEmpty } from './emptyCards';
import { ListAnswers } from './ListAnswers';

const today = () => DateTimeChangeTool.instance._onGetCUrrentDate();

/**
 * Has the cloud asked for what the cards show, all of it for one watch. A list that has failed is asked for again with
 * the next occasion, and each of them is on a new day.
 */
export class CardQueries {
  private readonly lists: CardLists;
  private readonly answers = new ListAnswers<HomeList>();
  /** The phone may know the user's last watch before it is chosen. */
  private isChosen = false;
  private tellChoice = () => {};
  private readonly choice = new Promise<void>((resolve) => {
    this.tellChoice = resolve;
  });

  constructor(
    private readonly home: HomeCore,
    private readonly parts: Pick<HomeParts, 'cards'>,
  ) {
    this.lists = new CardLists(home, parts);
  }

  /** Makes a watch the one whose records the cards show. */
  _onGetCardData(id: string, onNew?: () => void, onSame?: () => void): void {
    const { home } = this;
    const { cardWatch } = home.state;
    const mac = id.toLowerCase();
    home.log(`_onGetCardData ${mac}, until now ${cardWatch}`);
    if (mac === cardWatch && this.isChosen) {
      onSame?.();
      return;
    }
    if (mac !== cardWatch) {
      this.answers.forget();
      this.parts.cards.forgetWatch();
      // The cycle is the user's.
      const awaited = allLists.filter((list) => list !== 'cycle' || home.state.awaited.has(list));
      home.setState({ ...allCardsEmpty(), cardWatch: mac, awaited: new Set(awaited) });
    }
    this.isChosen = true;
    this._onGetNetServerData(true);
    this.tellChoice();
    onNew?.();
  }

  /** Asks for all cards. */
  _onGetNetServerData(tellsFailures = false): void {
    this.refresh(allLists, tellsFailures);
  }

  /** Asks for what nobody has told today, unless it is on its way. */
  catchUp(tellsFailures = false): void {
    const missing = allLists.filter((list) => this.answers.isMissing(list, today()));
    this.askFor(missing, tellsFailures);
  }

  /** The cloud has got something new: asks for these lists, and anew where an answer is on its way that may lack it. */
  refresh(lists: readonly HomeList[], tellsFailures = false): void {
    const isOutdated = (list: HomeList) => list !== 'cycle' && this.answers.isUnderWay(list);
    const outdated = allLists.filter((list) => lists.includes(list) || isOutdated(list));
    this.askFor(outdated, tellsFailures);
  }

  private askFor(lists: readonly HomeList[], tellsFailures: boolean): void {
    const { home } = this;
    if (!home.loginInfo || !this.isChosen || home.isUnmounted) return;
    for (const list of lists) {
      this.answers.ask(list, today(), this.lists.load(list), {
        // Who asks again and again still sees what there was, but hears only from the newest that there is nothing.
        onAnswer: (show, isNewest) => {
          if (home.isUnmounted || (!isNewest && this.parts.cards.isAhead(list))) return;
          show();
          this.parts.cards.putBack(list);
          if (isNewest) home.endWaiting([list]);
        },
        // A card that has nothing to show goes on waiting: it is asked for again, and "0" would be a guess.
        onFailure: () => {
          home.log(`the cards lack the list ${list}`);
          if (tellsFailures && !home.isUnmounted && typeof list === 'number')
            toastShort(Strings('network_error'));
        },
      });
    }
  }

  /** Whether a card still waits for its first news. */
  isAwaited(list: HomeList): boolean {
    return !this.isChosen || this.answers.isAwaited(list);
  }

  /** Resolves when a card shows what there is, or when the cloud fails to tell. Without a list, the watch is enough. */
  async whenAnswered(list?: HomeList): Promise<void> {
    await this.choice;
    if (list !== undefined) await this.answers.whenAnswered(list);
  }
}
