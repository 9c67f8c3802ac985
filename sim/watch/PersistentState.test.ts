/*
 * Checks that loading fills gaps in a stored state from the initial one, at nested levels too.
 */
import { PersistentState } from './PersistentState';

it('adds the fields that an older version did not store', async () => {
  // Only plain objects merge field by field: `camera` and `goal` come from the initial state,
  // while the array and the null are taken as stored.
  const storedState = { settings: { switches: { calls: false }, sources: [1] }, picture: null };
  const storage = { getItem: async () => JSON.stringify(storedState), setItem: async () => {} };
  const initialState = {
    settings: { switches: { calls: true, camera: true }, sources: [1, 2], goal: 30 },
    picture: {},
  };
  const state = new PersistentState<object>(storage, 'watch', initialState);
  await state.load();
  expect(state.value).toEqual({
    settings: { switches: { calls: false, camera: true }, sources: [1], goal: 30 },
    picture: null,
  });
});
