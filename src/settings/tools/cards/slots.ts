import type { QuickCardCatalogueEntry } from './catalogue';
import { createEmptySlot, createSlot, isEmptySlot, type QuickCardSlot } from './pages';
import { QuickCardType } from './QuickCardUtil';

type Slots = readonly QuickCardSlot[];

/** Where a card of that shape has room: a rectangle needs a whole row. */
export function findFreeSlot(slots: Slots, type: QuickCardType): number | undefined {
  const isFree = (index: number) => {
    const slot = slots[index];
    return slot !== undefined && isEmptySlot(slot);
  };
  const freeIndexes =
    type === QuickCardType.rectangle
      ? [0, 2].filter((index) => isFree(index) && isFree(index + 1))
      : [...slots.keys()].filter((index) => isFree(index) && slots[index]?.isShow);
  return freeIndexes[0];
}

/** With the card in a place that has room for it. */
export function addCard(slots: Slots, slotIndex: number, card: QuickCardCatalogueEntry): QuickCardSlot[] {
  return slots.map((slot, index) => {
    if (index === slotIndex) return createSlot(card);
    const isCovered = card.type === QuickCardType.rectangle && index === slotIndex + 1;
    return isCovered ? { ...slot, isShow: false } : slot;
  });
}

/** Without the card in that place; what it has covered is free again. */
export function removeCard(slots: Slots, slotIndex: number): QuickCardSlot[] {
  const isRowStart = slotIndex % 2 === 0;
  return slots.map((slot, index) => {
    if (index === slotIndex) return createEmptySlot(slotIndex, { isShow: slot.isShow });
    return isRowStart && index === slotIndex + 1 ? { ...slot, isShow: true } : slot;
  });
}
