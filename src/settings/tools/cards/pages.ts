import type { ImageSourcePropType as Picture } from 'react-native';
import { i_quick_card_empty } from '../../../platform/images.generated';
import type { SentQuickCardPage, WatchQuickCardPage } from '../../../platform/native/watchLists';
import { findCard, getCardFamily, type QuickCardCatalogueEntry } from './catalogue';
import { QuickCardType } from './QuickCardUtil';

/** One of the four slots of a page, ordered by row. */
export interface QuickCardSlot {
  image: Picture;
  key: string;
  /** False if the rectangle next to it covers the slot. */
  isShow: boolean;
  type: QuickCardType;
  /** ID of the card on the watch, or 0 for an empty slot. Cards that the app doesn't know have an ID, too. */
  index: number;
  /** Family of the card, or empty if there is no card. */
  title: string;
  /** Code of the sport that a sport card shows, otherwise 0. */
  sportId: number;
}

export interface QuickCardPage {
  /** Position of the page. */
  id: number;
  key: string;
  imageList: QuickCardSlot[];
}

export const SLOTS_PER_PAGE = 4;

export const isEmptySlot = ({ index }: QuickCardSlot): boolean => index <= 0;

export function createEmptySlot(slotNumber: number, { isShow = true, index = 0 } = {}): QuickCardSlot {
  return {
    image: i_quick_card_empty(),
    key: `quickCardEmpty${slotNumber}`,
    isShow,
    type: QuickCardType.circular,
    index,
    title: '',
    sportId: 0,
  };
}

/** Creates a slot with a card and its current sport. */
export function createSlot(card: QuickCardCatalogueEntry): QuickCardSlot {
  const { image, key, type, index, sportId } = card;
  return { image, key, isShow: true, type, index, title: getCardFamily(key), sportId };
}

/** Parses the pages of the watch. The watch leaves out slots that a rectangle covers, and those after the last card. */
export function parsePages(pages: readonly WatchQuickCardPage[]): QuickCardPage[] {
  return pages.map(({ assemblyList }, id) => {
    const imageList = assemblyList.flatMap(parseSlots);
    for (let slotNumber = 1; imageList.length < SLOTS_PER_PAGE; slotNumber++)
      imageList.push(createEmptySlot(slotNumber));
    return { id, key: String(id), imageList };
  });
}

/**
 * Returns the slot of a card, which may be empty or a card that the app doesn't know. For a rectangle, also returns the
 * slot that it covers.
 */
function parseSlots(
  { assemblyId, sportId }: WatchQuickCardPage['assemblyList'][number],
  position: number,
): QuickCardSlot[] {
  const card = findCard(Number(assemblyId));
  if (!card) {
    const unknownSlot = createEmptySlot(position, { index: Math.max(0, Number(assemblyId)) });
    return [{ ...unknownSlot, sportId: Number(sportId) }];
  }
  const slot = createSlot({ ...card, sportId: Number(sportId) });
  if (slot.type !== QuickCardType.rectangle) return [slot];
  return [slot, createEmptySlot(position + 1, { isShow: false })];
}

/** Converts pages to the format of the watch, which leaves out slots that a rectangle covers. */
export function encodePages(pages: readonly QuickCardPage[]): SentQuickCardPage[] {
  return renumberPages(pages).map(({ key, id, imageList }) => {
    const shownSlots = imageList.filter(({ isShow }) => isShow);
    // A card that the app doesn't know may be a rectangle. The page has less space then, so leave out the empty slots
    // at its end.
    const slotCount = shownSlots.some(isUnknownCard)
      ? shownSlots.findLastIndex((slot) => !isEmptySlot(slot)) + 1
      : shownSlots.length;
    return { key, id, imageList: shownSlots.slice(0, slotCount) };
  });
}

const isUnknownCard = (slot: QuickCardSlot) => !isEmptySlot(slot) && !slot.title;

/** Identifies a page by its cards, because its ID is only its position. */
export const getPageContentKey = ({ imageList }: QuickCardPage) =>
  JSON.stringify(imageList.filter(({ isShow }) => isShow).map(({ index, sportId }) => [index, sportId]));

/** Sets the ID and the key of each page to its position. */
export function renumberPages(pages: readonly QuickCardPage[]): QuickCardPage[] {
  return pages.map(({ imageList }, id) => ({ id, key: String(id), imageList }));
}
