/** The face with a picture of the wearer's own. */
export const CUSTOM_FACE_ID = '-1';
const CUSTOM_FACE_SLOT = 5;
export const STORE_FACE_SLOT = 6;

/** The first model has fixed places: four built-in faces, a picture, and one face of the market. */
export interface FaceSlots {
  active: number;
  hasPicture: boolean;
  /** 0 for none. */
  marketFace: number;
}

/** The second model holds any faces, in an order of the wearer's own. */
export interface FaceList {
  ids: string[];
  active: number;
  capacity: number;
}

/** What the wearer has made of a picture. */
export interface CustomFaceDesign {
  /** A small copy as a data address; empty where nobody could make one. */
  image: string;
  /** Where the time stands, in points of the display. */
  x: number;
  y: number;
  /** As "#ffffff". */
  colour: string;
  style: number;
}

export interface FacesState {
  picture: CustomFaceDesign | null;
  places: FaceSlots;
  row: FaceList;
}

export function createFactoryFaces(): FacesState {
  return {
    picture: null,
    places: { active: 1, hasPicture: false, marketFace: 0 },
    row: { ids: ['201', '206', '211', '216'], active: 0, capacity: 8 },
  };
}

export function installFaceInSlot(slots: FaceSlots, faceId: string): FaceSlots {
  if (faceId === CUSTOM_FACE_ID) return { ...slots, active: CUSTOM_FACE_SLOT, hasPicture: true };
  return { ...slots, active: STORE_FACE_SLOT, marketFace: Number(faceId) };
}

/** Undefined where the watch has nothing in that place. */
export function activateSlot(slots: FaceSlots, slot: number): FaceSlots | undefined {
  const hasFace =
    (slot >= 1 && slot < CUSTOM_FACE_SLOT) ||
    (slot === CUSTOM_FACE_SLOT && slots.hasPicture) ||
    (slot === STORE_FACE_SLOT && slots.marketFace > 0);
  return hasFace ? { ...slots, active: slot } : undefined;
}

/** Puts a face on the watch and shows it; without room it takes the place of the old one, or of the last. */
export function addFaceToList(list: FaceList, faceId: string, replacedFaceId?: string): FaceList {
  const ids = [...list.ids];
  const existingIndex = ids.indexOf(faceId);
  const replacedIndex = replacedFaceId === undefined ? -1 : ids.indexOf(replacedFaceId);
  const wantedIndex = replacedIndex >= 0 ? replacedIndex : existingIndex >= 0 ? existingIndex : ids.length;
  const activeIndex = Math.min(wantedIndex, list.capacity - 1);
  ids[activeIndex] = faceId;
  const uniqueIds = ids.filter((id, index) => id !== faceId || index === activeIndex);
  return { ...list, ids: uniqueIds, active: uniqueIds.indexOf(faceId) };
}

/** The face after the one that a watch shows, as its wearer turns through them. */
export function selectNextFace({ places, row }: FacesState): { places: FaceSlots; row: FaceList } {
  const slotOrder = [1, 2, 3, 4, CUSTOM_FACE_SLOT, STORE_FACE_SLOT];
  const nextSlot = [...slotOrder.slice(places.active), ...slotOrder].find((slot) =>
    activateSlot(places, slot),
  );
  return {
    places: { ...places, active: nextSlot ?? places.active },
    row: { ...row, active: (row.active + 1) % row.ids.length },
  };
}

/**
 * Undefined for the last face: a watch always shows one. It goes on showing what stands in the same place then,
 * and not the same face.
 */
export function removeFaceFromList(list: FaceList, faceId: string): FaceList | undefined {
  if (!list.ids.includes(faceId) || list.ids.length === 1) return undefined;
  const ids = list.ids.filter((id) => id !== faceId);
  return { ...list, ids, active: Math.min(list.active, ids.length - 1) };
}

/** Undefined for an order that is not one of the watch's own faces. */
export function reorderFaces(
  list: FaceList,
  ids: readonly string[],
  activeIndex: number,
): FaceList | undefined {
  const hasSameIds = [...ids].sort().join() === [...list.ids].sort().join();
  return hasSameIds && ids[activeIndex] !== undefined
    ? { ...list, ids: [...ids], active: activeIndex }
    : undefined;
}
