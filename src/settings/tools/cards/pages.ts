import type { ImageSourcePropType as Picture } from 'react-native';
import { i_quick_card_empty } from '../../../platform/images.generated';
import type { SentQuickCardPage, WatchQuickCardPage } from '../../../platform/native/watchLists';
import { findCard, getFamily, type QuickCardCatalogueEntry } from './catalogue';
import { QuickCardType } from './QuickCardUtil';

/** One of the four places of a page, in the order of reading. */
export interface QuickCardSlot {
  image: Picture;
  key: string;
  /** False for the place that the rectangle beside it covers. */
  isShow: boolean;
  type: QuickCardType;
  /** The card's id on the watch, also of one that the app doesn't know; 0 for an empty place. */
  index: number;
  /** The card's family; empty where there is no card. */
  title: string;
  /** The code of the sport that a sport card shows, else 0. */
  sportId: number;
}

export interface QuickCardPage {
  /** Its place among the pages. */
  id: number;
  key: string;
  imageList: QuickCardSlot[];
}

export const SLOTS_PER_PAGE = 4;

export const isEmptySlot = ({ index }: QuickCardSlot): boolean => index <= 0;

export function createEmptySlot(slotNumber: number, { isShow = true, index = 0 } = {}): QuickCardSlot {
  return {
    image: i_quick_card_empty,
    key: `quickCardEmpty${slotNumber}`,
    isShow,
    type: QuickCardType.circular,
    index,
    title: '',
    sportId: 0,
  };
}

/** The slot of a card, with the sport that it shows at that moment. */
export function createSlot(card: QuickCardCatalogueEntry): QuickCardSlot {
  const { image, key, type, index, sportId } = card;
  return { image, key, isShow: true, type, index, title: getFamily(key), sportId };
}

/** The pages as the watch tells them: without the places that a rectangle covers, or that follow the last card. */
export function parsePages(pages: readonly WatchQuickCardPage[]): QuickCardPage[] {
  return pages.map(({ assemblyList }, id) => {
    const imageList = assemblyList.flatMap(({ assemblyId, sportId }, position) => {
      const card = findCard(Number(assemblyId));
      if (!card) {
        const unknownCard = createEmptySlot(position, { index: Math.max(0, Number(assemblyId)) });
        return [{ ...unknownCard, sportId: Number(sportId) }];
      }
      const slot = createSlot({ ...card, sportId: Number(sportId) });
      return slot.type === QuickCardType.rectangle
        ? [slot, createEmptySlot(position + 1, { isShow: false })]
        : [slot];
    });
    for (let slotNumber = 1; imageList.length < SLOTS_PER_PAGE; slotNumber++)
      imageList.push(createEmptySlot(slotNumber));
    return { id, key: String(id), imageList };
  });
}

/** The pages as the watch takes them: the places that a rectangle covers are its own business. */
export function encodePages(pages: readonly QuickCardPage[]): SentQuickCardPage[] {
  return pages.map(({ key, id, imageList }) => {
    const shown = imageList.filter(({ isShow }) => isShow);
    // A card that the app doesn't know may be a rectangle, and leave less room than the page seems to have.
    const lastIndex = shown.some(isUnknownCard)
      ? shown.findLastIndex((slot) => !isEmptySlot(slot))
      : shown.length;
    return { key, id, imageList: shown.slice(0, lastIndex + 1) };
  });
}

const isUnknownCard = (slot: QuickCardSlot) => !isEmptySlot(slot) && !slot.title;

/** A page is known by its cards: its number is only its place. */
export const getPageKey = ({ imageList }: QuickCardPage) =>
  JSON.stringify(imageList.filter(({ isShow }) => isShow).map(({ index, sportId }) => [index, sportId]));

/** Every page knows its place. */
export function renumberPages(pages: readonly QuickCardPage[]): QuickCardPage[] {
  return pages.map(({ imageList }, id) => ({ id, key: String(id), imageList }));
}
