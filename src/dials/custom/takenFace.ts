import { type CustomDialItem, DataCache, type TakenFace } from '../../platform/DataCache';
import { nameOf } from './pictureFiles';

/** Two pictures of one name are the same one, wherever the phone or the cloud keeps it by now. */
const essence = ({ picture, look }: Omit<TakenFace, 'mac'>) =>
  [nameOf(picture), look.colorItem.color, look.defaultSelectIndex, look.textPositionIndex].join(' ');

/** The watch has reported that it has the face. */
export function noteTaken(face: TakenFace): void {
  const cache = DataCache.getInstance();
  cache.saveTakenFaces({ ...cache.takenFaces, [face.mac.toLowerCase()]: face });
}

export function takenFace(mac: string): TakenFace | undefined {
  return DataCache.getInstance().takenFaces[mac.toLowerCase()];
}

/** Whether this is the picture face that the watch has, as far as its wearer can see. */
export function isTaken(mac: string, picture: string, look: CustomDialItem, taken = takenFace(mac)): boolean {
  return taken !== undefined && essence(taken) === essence({ picture, look });
}
