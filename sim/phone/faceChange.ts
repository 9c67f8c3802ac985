/*
 * Applies a change of watch faces and then emits a `ChangeDiaEvent` whose fields depend on the
 * watch model and on the kind of phone. The watch's state changes first; the event reads that
 * state only when a zero-delay timer fires, so it carries the faces as they are then, and a link
 * closed in the meantime means no event.
 */
import type { FacesState } from '../watch/faces';
import { isFirstModel } from '../watch/models';
import type { SimulatedWatch } from '../watch/SimulatedWatch';
import type { Simulation } from './Simulation';

/** Changes the faces of a watch, which reports it after it has answered the command. */
export function changeFaces(simulation: Simulation, watch: SimulatedWatch, faces: Partial<FacesState>): void {
  watch.changeFaces(faces);
  simulation.around.clock.setTimeout(() => tellChange(simulation, watch), 0);
}

function tellChange({ kind, links, around }: Simulation, { mac, state, model }: SimulatedWatch): void {
  if (!links.isOpen(mac)) return;
  const { places, row } = state.value.faces;
  const change = { category: 'ChangeDiaEvent' } as const;
  if (!isFirstModel(model.pid)) {
    // Each id is followed by a comma, the last one too: ids 3 and 7 give "3,7,", and an empty row
    // gives an empty text.
    const value = row.ids.map((id) => `${id},`).join('');
    around.emit('ChangeDiaEvent', { ...change, result: row.active, battery: row.ids.length, value });
  } else if (kind === 'android') {
    const [battery, status] = [String(places.active), String(places.marketFace)];
    around.emit('ChangeDiaEvent', { ...change, battery, status });
  } else {
    around.emit('ChangeDiaEvent', { ...change, currentDialId: places.active, dialId: places.marketFace });
  }
}
