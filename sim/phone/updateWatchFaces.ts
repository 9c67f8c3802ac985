/*
 * Stores a change of a watch's faces and then emits it to the app as a `ChangeDiaEvent`. The event
 * is built from the state when the timer fires, so it shows the latest faces, and its fields
 * depend on the model and the phone's system.
 */
import type { FacesState } from '../watch/faces';
import type { SimulatedWatch } from '../watch/SimulatedWatch';
import { isFirstModel } from '../watch/watchInfo';
import type { Simulation } from './Simulation';

/** Changes the faces of a watch. The watch reports the change after its response to the command. */
export function updateWatchFaces(
  simulation: Simulation,
  watch: SimulatedWatch,
  faces: Partial<FacesState>,
): void {
  watch.updateFaces(faces);
  simulation.environment.clock.setTimeout(() => emitFaceChange(simulation, watch), 0);
}

function emitFaceChange(
  { os, connections, environment }: Simulation,
  { mac, state, info }: SimulatedWatch,
): void {
  // The connection may have been lost since the change. The faces stay changed then, but the app
  // gets no event.
  if (!connections.isConnected(mac)) return;
  const { places, row } = state.value.faces;
  const eventCategory = { category: 'ChangeDiaEvent' } as const;
  if (!isFirstModel(info.pid)) {
    // Each id is followed by a comma, even the last one: '201' and '206' give '201,206,'.
    const value = row.ids.map((id) => `${id},`).join('');
    environment.emit('ChangeDiaEvent', {
      ...eventCategory,
      result: row.active,
      battery: row.ids.length,
      value,
    });
  } else if (os === 'android') {
    const [battery, status] = [String(places.active), String(places.marketFace)];
    environment.emit('ChangeDiaEvent', { ...eventCategory, battery, status });
  } else {
    environment.emit('ChangeDiaEvent', {
      ...eventCategory,
      currentDialId: places.active,
      dialId: places.marketFace,
    });
  }
}
