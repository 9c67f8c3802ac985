import type { QuickCardCatalogueEntry } from './catalogue';
import { emptySlot, isEmpty, type QuickCardSlot, slotOf } from './pages';
import { QuickCardType } from './QuickCardUtil';

type Slots = readonly QuickCardSlot[];

/** Where a card of that shape has room: a rectangle needs a whole row. */
export function placeFor(slots: Slots, type: QuickCardType): number | undefined {
  const isFree = (place: number) => {
    const slot = slots[place];
    return slot !== undefined && isEmpty(slot);
  };
  const places =
    type === QuickCardType.rectangle
      ? [0, 2].filter((place) => isFree(place) && isFree(place + 1))
      : [...slots.keys()].filter((place) => isFree(place) && slots[place]?.isShow);
  return places[0];
}

/** With the card in a place that has room for it. */
export function withCard(slots: Slots, place: number, card: QuickCardCatalogueEntry): QuickCardSlot[] {
  return slots.map((slot, index) => {
    if (index === place) return slotOf(card);
    const isCovered = card.type === QuickCardType.rectangle && index === place + 1;
    return isCovered ? { ...slot, isShow: false } : slot;
  });
}

/** Without the card in that place; what it has covered is free again. */
export function withoutCard(slots: Slots, place: number): QuickCardSlot[] {
  const isRowStart = place % 2 === 0;
  return slots.map((slot, index) => {
    if (index === place) return emptySlot(place, { isShow: slot.isShow });
    return isRowStart && index === place + 1 ? { ...slot, isShow: true } : slot;
  });
}
