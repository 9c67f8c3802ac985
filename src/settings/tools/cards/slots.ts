import type { QuickCardCatalogueEntry } from './catalogue';
import { createEmptySlot, createSlot, isEmptySlot, type QuickCardSlot } from './pages';
import { QuickCardType } from './QuickCardUtil';

type Slots = readonly QuickCardSlot[];

/**
 * Returns the first slot with space for a card of this shape, or undefined if there is none. A rectangle needs a
 * complete row.
 */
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

/** Returns the slots with the card added. There must be enough space for it. */
export function addCard(slots: Slots, slotIndex: number, card: QuickCardCatalogueEntry): QuickCardSlot[] {
  return slots.map((slot, index) => {
    if (index === slotIndex) return createSlot(card);
    const isCovered = card.type === QuickCardType.rectangle && index === slotIndex + 1;
    return isCovered ? { ...slot, isShow: false } : slot;
  });
}

/** Returns the slots without the card in this slot. If the card covered another slot, that one is free again. */
export function removeCard(slots: Slots, slotIndex: number): QuickCardSlot[] {
  const isRowStart = slotIndex % 2 === 0;
  return slots.map((slot, index) => {
    if (index === slotIndex) return createEmptySlot(slotIndex, { isShow: slot.isShow });
    return isRowStart && index === slotIndex + 1 ? { ...slot, isShow: true } : slot;
  });
}
