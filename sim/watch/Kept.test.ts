/*
 * Loads a stored state over a fuller first state and checks how the two merge.
 */
import { Kept } from './Kept';

it('starts what an older version did not know as in a new state, and leaves the rest as it was', async () => {
  // `sources` is an array, so the stored [1] replaces [1, 2] whole; a stored null likewise wins
  // over the first object.
  const stored = { settings: { switches: { calls: false }, sources: [1] }, picture: null };
  const storage = { getItem: async () => JSON.stringify(stored), setItem: async () => {} };
  const first = {
    settings: { switches: { calls: true, camera: true }, sources: [1, 2], goal: 30 },
    picture: {},
  };
  const kept = new Kept<object>(storage, 'watch', first);
  await kept.load();
  expect(kept.value).toEqual({
    settings: { switches: { calls: false, camera: true }, sources: [1], goal: 30 },
    picture: null,
  });
});
