/** ID of the custom face, which shows the wearer's own image. */
export const CUSTOM_FACE_ID = '-1';
const CUSTOM_FACE_SLOT = 5;
export const STORE_FACE_SLOT = 6;

/** The first watch model has fixed slots: four built-in faces, a custom face, and one face from the store. */
export interface FaceSlots {
  active: number;
  hasPicture: boolean;
  /** ID of the face from the store, or 0 if there is none. */
  marketFace: number;
}

/** The second watch model has a list of faces, in an order that the wearer can change. */
export interface FaceList {
  ids: string[];
  active: number;
  capacity: number;
}

/** The settings of a custom face. */
export interface CustomFaceDesign {
  /** A small copy of the image as a data URL, or an empty string if there is none. */
  image: string;
  /** `x` and `y` are the position of the time, in points of the display. */
  x: number;
  y: number;
  /** Colour of the time, for example "#ffffff". */
  colour: string;
  style: number;
}

export interface FacesState {
  /** The custom face, or null if there is none. */
  picture: CustomFaceDesign | null;
  /** The faces of the first watch model. */
  places: FaceSlots;
  /** The faces of the second watch model. */
  row: FaceList;
}

export function createDefaultFaces(): FacesState {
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

/** Selects a slot. Returns undefined if the slot is empty. */
export function activateSlot(slots: FaceSlots, slot: number): FaceSlots | undefined {
  const hasFace =
    (slot >= 1 && slot < CUSTOM_FACE_SLOT) ||
    (slot === CUSTOM_FACE_SLOT && slots.hasPicture) ||
    (slot === STORE_FACE_SLOT && slots.marketFace > 0);
  return hasFace ? { ...slots, active: slot } : undefined;
}

/** Adds a face and selects it. It replaces the given face, or the last one if the list is full. */
export function addFaceToList(list: FaceList, faceId: string, replacedFaceId?: string): FaceList {
  const ids = [...list.ids];
  const existingIndex = ids.indexOf(faceId);
  const replacedIndex = replacedFaceId === undefined ? -1 : ids.indexOf(replacedFaceId);
  const wantedIndex = [replacedIndex, existingIndex].find((index) => index >= 0) ?? ids.length;
  const activeIndex = Math.min(wantedIndex, list.capacity - 1);
  ids[activeIndex] = faceId;
  const uniqueIds = ids.filter((id, index) => id !== faceId || index === activeIndex);
  return { ...list, ids: uniqueIds, active: uniqueIds.indexOf(faceId) };
}

/** Selects the next face, as when the wearer switches through them. */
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
 * Removes a face. Returns undefined for the last one, because a watch always shows a face. The active position stays
 * the same, so another face may become active.
 */
export function removeFaceFromList(list: FaceList, faceId: string): FaceList | undefined {
  if (!list.ids.includes(faceId) || list.ids.length === 1) return undefined;
  const ids = list.ids.filter((id) => id !== faceId);
  return { ...list, ids, active: Math.min(list.active, ids.length - 1) };
}

/** Changes the order of the faces. Returns undefined if the IDs aren't those on the watch. */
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
