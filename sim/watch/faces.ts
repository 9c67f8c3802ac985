/** The face with a picture of the wearer's own. */
export const PICTURE_FACE = '-1';
const PICTURE_PLACE = 5;
export const MARKET_PLACE = 6;

/** The first model has fixed places: four built-in faces, a picture, and one face of the market. */
export interface FacePlaces {
  active: number;
  hasPicture: boolean;
  /** 0 for none. */
  marketFace: number;
}

/** The second model holds any faces, in an order of the wearer's own. */
export interface FaceRow {
  ids: string[];
  active: number;
  capacity: number;
}

/** What the wearer has made of a picture. */
export interface PictureFace {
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
  picture: PictureFace | null;
  places: FacePlaces;
  row: FaceRow;
}

export function factoryFaces(): FacesState {
  return {
    picture: null,
    places: { active: 1, hasPicture: false, marketFace: 0 },
    row: { ids: ['201', '206', '211', '216'], active: 0, capacity: 8 },
  };
}

export function placeFace(places: FacePlaces, face: string): FacePlaces {
  if (face === PICTURE_FACE) return { ...places, active: PICTURE_PLACE, hasPicture: true };
  return { ...places, active: MARKET_PLACE, marketFace: Number(face) };
}

/** Undefined where the watch has nothing in that place. */
export function activatePlace(places: FacePlaces, place: number): FacePlaces | undefined {
  const isFilled =
    (place >= 1 && place < PICTURE_PLACE) ||
    (place === PICTURE_PLACE && places.hasPicture) ||
    (place === MARKET_PLACE && places.marketFace > 0);
  return isFilled ? { ...places, active: place } : undefined;
}

/** Puts a face on the watch and shows it; without room it takes the place of the old one, or of the last. */
export function addFace(row: FaceRow, face: string, old?: string): FaceRow {
  const ids = [...row.ids];
  const known = ids.indexOf(face);
  const replaced = old === undefined ? -1 : ids.indexOf(old);
  const wanted = replaced >= 0 ? replaced : known >= 0 ? known : ids.length;
  const active = Math.min(wanted, row.capacity - 1);
  ids[active] = face;
  const withoutRepeats = ids.filter((id, index) => id !== face || index === active);
  return { ...row, ids: withoutRepeats, active: withoutRepeats.indexOf(face) };
}

/** The face after the one that a watch shows, as its wearer turns through them. */
export function nextFace({ places, row }: FacesState): { places: FacePlaces; row: FaceRow } {
  const order = [1, 2, 3, 4, PICTURE_PLACE, MARKET_PLACE];
  const later = [...order.slice(places.active), ...order].find((place) => activatePlace(places, place));
  return {
    places: { ...places, active: later ?? places.active },
    row: { ...row, active: (row.active + 1) % row.ids.length },
  };
}

/**
 * Undefined for the last face: a watch always shows one. It goes on showing what stands in the same place then,
 * and not the same face.
 */
export function removeFace(row: FaceRow, face: string): FaceRow | undefined {
  if (!row.ids.includes(face) || row.ids.length === 1) return undefined;
  const ids = row.ids.filter((id) => id !== face);
  return { ...row, ids, active: Math.min(row.active, ids.length - 1) };
}

/** Undefined for an order that is not one of the watch's own faces. */
export function orderFaces(row: FaceRow, ids: readonly string[], active: number): FaceRow | undefined {
  const isSameSet = [...ids].sort().join() === [...row.ids].sort().join();
  return isSameSet && ids[active] !== undefined ? { ...row, ids: [...ids], active } : undefined;
}
