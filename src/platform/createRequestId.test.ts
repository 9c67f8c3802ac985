/*
 * Creates 64 request IDs and checks that they differ and look like UUIDs of version 4.
 */
import { createRequestId } from './createRequestId';

it('never returns the same ID twice', () => {
  const ids = Array.from({ length: 64 }, createRequestId);
  expect(new Set(ids).size).toBe(64);
  for (const id of ids)
    expect(id).toMatch(/^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/);
});
